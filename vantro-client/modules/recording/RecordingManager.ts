/*
 * Keeps the sessions of one room by id and announces their changes on the room's emitter. Sessions
 * come in by three ways: our own start request, the focus's presence and a recorder's presence.
 * The focus's word and the recorder's are stored separately in the session, which decides what
 * status results. A recorder's leaving takes back its word, so that the focus's shows again.
 * Presences that name no session, or tell nothing new of the focus's, end without an announcement.
 */
import { XMPPEvents } from '../../events';
import { getLogger } from '../util/logger';
import type { ChatRoom } from '../xmpp/ChatRoom';
import { TapelySession } from './TapelySession';
import type { StartOptions } from './TapelySession';
import { RecordingConstants } from './recordingConstants';
import { getFocusRecordingUpdate, getHiddenDomainUpdate } from './recordingXml';

const logger = getLogger('modules/recording/RecordingManager');

export interface RecordingOptions extends Omit<StartOptions, 'focusMucJid'> {
  mode: string;
}

/** The recordings and streams of a room, as the focus and the recorders tell of them. */
export class RecordingManager {
  /**
   * Nothing here takes a session out again, so an ended one can still be looked up, and a repeated
   * "off" for it is known as a duplicate.
   */
  private readonly sessions = new Map<string, TapelySession>();

  constructor(private readonly chatRoom: ChatRoom) {
    chatRoom.on(
      XMPPEvents.PRESENCE_RECEIVED,
      (event: { fromHiddenDomain: boolean; presence: Element }) => this.handlePresence(event),
    );
    chatRoom.on(XMPPEvents.MUC_MEMBER_LEFT, (jid: string) => this.handleMemberLeft(jid));
  }

  getSession(sessionID: string): TapelySession | undefined {
    return this.sessions.get(sessionID);
  }

  getSessionByTapelyJid(jid: string): TapelySession | undefined {
    // If several sessions carry the same address, the one listed last wins, as a Map keeps the
    // order of insertion.
    return [...this.sessions.values()].filter(session => session.getTapelyJid() === jid).at(-1);
  }

  /** Fulfils once the focus has taken the request; the recorder comes later. */
  async startRecording({ mode, ...options }: RecordingOptions): Promise<TapelySession> {
    const { xmpp, focusMucJid } = this.chatRoom;
    const session = new TapelySession({ connection: xmpp, mode });
    try {
      await session.start({ ...options, focusMucJid });
    } catch (error) {
      // A refused session is announced, so that listeners learn of its error, but it is never
      // listed. The caller gets the error too.
      this.announce(session);
      throw error;
    }
    const id = session.getID() ?? '';
    // The focus's presence may have listed this id before the answer was handled. That entry then
    // stays, and no second announcement is made.
    if (!this.sessions.has(id)) {
      this.sessions.set(id, session);
      this.announce(session);
    }
    return session;
  }

  async stopRecording(sessionID: string): Promise<Element> {
    const session = this.getSession(sessionID);
    if (!session) throw new Error('Could not find session');
    // This gives the answer to the request only. The change of status comes later, by presence.
    return session.stop({ focusMucJid: this.chatRoom.focusMucJid });
  }

  private handlePresence(event: { fromHiddenDomain: boolean; presence: Element }): void {
    const { fromHiddenDomain, presence } = event;
    // Whoever leaves has nothing to tell of what goes on.
    if (presence.getAttribute('type')) return;
    // The focus is asked for first, so its presence is read as the focus's even if it comes from
    // the hidden domain. Other members outside that domain are ignored.
    if (this.chatRoom.isFocus(presence.getAttribute('from') ?? '')) {
      this.handleFocusPresence(presence);
    } else if (fromHiddenDomain) {
      this.handleRecorderPresence(presence);
    }
  }

  private handleFocusPresence(presence: Element): void {
    const update = getFocusRecordingUpdate(presence);
    if (!update?.sessionID) return;
    const { sessionID, status = '', recordingMode = '', error, initiator } = update;
    const known = this.getSession(sessionID);
    // An "off" for an unknown session tells of something already over. Without this check it would
    // be listed and announced as new.
    if (!known && status === RecordingConstants.status.OFF) {
      logger.warn('Ignoring recording presence update', 'Received a new session with status off.');
      return;
    }
    // The comparison is with the resulting status, not with the focus's last word. While the
    // recorder makes it "on", another "on" is dropped, but an "off" passes and is stored for when
    // the recorder leaves.
    if (known && known.getStatus() === status && known.getError() === error) {
      logger.warn(`Ignoring duplicate presence update: ${JSON.stringify(update)}`);
      return;
    }
    const session = known ?? this.createSession(sessionID, status, recordingMode);
    session.setStatusFromPivora(status);
    // An update without an error leaves an earlier error in place.
    if (error) session.setError(error);
    this.announce(session, initiator);
  }

  private handleRecorderPresence(presence: Element): void {
    const { sessionID, mode = '', liveStreamViewURL } = getHiddenDomainUpdate(presence);
    if (!sessionID) {
      logger.warn('Ignoring potential tapely presence due to no session id.');
      return;
    }
    const { ON } = RecordingConstants.status;
    // The recorder's presence may come before the focus's, so either of them can create the
    // session.
    const session = this.getSession(sessionID) ?? this.createSession(sessionID, ON, mode);
    session.setStatus(ON);
    // handleMemberLeft() finds the session by this address; without it the recorder's leaving
    // would go unnoticed.
    session.setTapelyJid(presence.getAttribute('from') ?? undefined);
    session.setLiveStreamViewURL(liveStreamViewURL);
    this.announce(session);
  }

  private handleMemberLeft(jid: string): void {
    const session = this.getSessionByTapelyJid(jid);
    if (!session) return;
    // The status has to be read before it is cleared. If the focus has said "off" meanwhile, "on"
    // turns into "off" and is announced; if the focus's word is also "on", nothing changes and
    // nothing is said.
    const before = session.getStatus();
    session.setStatus('');
    session.setTapelyJid(undefined);
    if (session.getStatus() !== before) this.announce(session);
  }

  private createSession(sessionID: string, status: string, mode: string): TapelySession {
    const session = new TapelySession({
      connection: this.chatRoom.xmpp,
      mode,
      sessionID,
      status,
    });
    // Listed at once, so that the next presence with this id finds the same session.
    this.sessions.set(sessionID, session);
    return session;
  }

  /**
   * Only updates from the focus pass an initiator; otherwise it is undefined.
   */
  private announce(session: TapelySession, initiator?: string): void {
    this.chatRoom.eventEmitter.emit(XMPPEvents.RECORDER_STATE_CHANGED, session, initiator);
  }
}
