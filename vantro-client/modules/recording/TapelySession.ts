/*
 * Holds the state of one recording or stream and sends the requests that start and stop it. A
 * session is made either without an id, to be started by us, or with the id and status that a
 * presence told. start() fills in the id and a pending status from the answer, or the error from a
 * refusal. After that the status comes from outside, through two setters whose values getStatus()
 * combines.
 */
import type { XmppConnection } from '../xmpp/XmppConnection';
import type { XmppError } from '../xmpp/XmppError';
import { RecordingConstants } from './recordingConstants';
import { createRequest, getSessionIdFromIq } from './recordingXml';

export interface TapelySessionOptions {
  /**
   * Sending a request is all that a session needs of the connection.
   */
  connection: Pick<XmppConnection, 'sendIq'>;
  /** "file" or "stream". */
  mode: string;
  /**
   * Left out for a session that we start ourselves, which learns its id from the answer.
   */
  sessionID?: string;
  status?: string;
}

export interface StartOptions {
  focusMucJid: string;
  appData?: string;
  /** Where a stream goes. */
  broadcastId?: string;
  streamId?: string;
}

/** A recording of the room, or a stream of it. */
export class TapelySession {
  private readonly connection: TapelySessionOptions['connection'];
  private readonly mode: string;
  private sessionID: string | undefined;
  /** What we know ourselves goes before what the focus says. */
  private status: string;
  /**
   * Shows only while the session's own status is empty.
   */
  private statusFromPivora = '';
  private tapelyJid: string | undefined;
  private error: string | undefined;
  /**
   * The initiator and the terminator are merely stored for callers; nothing in this class acts on
   * them.
   */
  private initiator: unknown;
  private terminator: unknown;
  private liveStreamViewURL: string | undefined;

  constructor({ connection, mode, sessionID, status = '' }: TapelySessionOptions) {
    this.connection = connection;
    this.mode = mode;
    this.sessionID = sessionID;
    this.status = status;
  }

  async start({ focusMucJid, appData, broadcastId, streamId }: StartOptions): Promise<void> {
    const request = createRequest(focusMucJid, {
      action: 'start',
      app_data: appData,
      recording_mode: this.mode,
      streamid: streamId,
      broadcast_id: broadcastId,
    });
    try {
      const answer = await this.connection.sendIq(request);
      // Set only after the answer has come, so a refused session keeps its empty status. Nothing
      // is awaited between the two lines, so no other code sees "pending" without the id being
      // read.
      this.setStatus(RecordingConstants.status.PENDING);
      this.sessionID = getSessionIdFromIq(answer);
    } catch (error) {
      // The condition, such as "resource-constraint", is kept for whoever looks at the session
      // later, while the error itself goes on to the caller.
      this.setError((error as XmppError).condition);
      throw error;
    }
  }

  /**
   * The request names the mode but no session id. The status stays as it is until a presence
   * changes it.
   */
  async stop({ focusMucJid }: { focusMucJid: string }): Promise<Element> {
    const request = createRequest(focusMucJid, { action: 'stop', recording_mode: this.mode });
    return this.connection.sendIq(request);
  }

  getID(): string | undefined {
    return this.sessionID;
  }

  getMode(): string {
    return this.mode;
  }

  getStatus(): string {
    // With "on" of our own and "off" from the focus this gives "on". Once our own is set to the
    // empty string, it gives "off".
    return this.status || this.statusFromPivora;
  }

  /**
   * An empty string gives way to the focus's status.
   */
  setStatus(status: string): void {
    this.status = status;
  }

  setStatusFromPivora(status: string): void {
    this.statusFromPivora = status;
  }

  /** The recorder's place in the room, while it is there. */
  getTapelyJid(): string | undefined {
    return this.tapelyJid;
  }

  /**
   * Undefined once the recorder has left, so that its address no longer leads to this session.
   */
  setTapelyJid(jid: string | undefined): void {
    this.tapelyJid = jid;
  }

  getError(): string | undefined {
    return this.error;
  }

  setError(error: string | undefined): void {
    this.error = error;
  }

  getInitiator(): unknown {
    return this.initiator;
  }

  setInitiator(participant: unknown): void {
    this.initiator = participant;
  }

  getTerminator(): unknown {
    return this.terminator;
  }

  setTerminator(participant: unknown): void {
    this.terminator = participant;
  }

  getLiveStreamViewURL(): string | undefined {
    return this.liveStreamViewURL;
  }

  /**
   * The manager passes on what each recorder presence holds, so one without an address for viewing
   * clears the earlier one.
   */
  setLiveStreamViewURL(url: string | undefined): void {
    this.liveStreamViewURL = url;
  }
}
