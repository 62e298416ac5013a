import type {
  VantroConference,
  VantroConnection,
  VantroLocalTrack,
  VantroParticipant,
} from '../../../vantro-client';
import { Deferred, Lock, createAbortError, ignoreUnhandledRejection, withLock } from '../utilities';
import { MeldoRtkConferenceError } from './conferenceErrors';
import { getLibrary } from './library';
import { getLogger } from './logging';
import { buildConferenceOptions, buildConnectionOptions } from './options';
import {
  MeldoRtkParticipantProperty,
  buildParticipantProperty,
  mapToMeldoRtkUserInfo,
} from './participantProperties';
import type { MeldoRtkJoinArgs, MeldoRtkJoinCallbacks } from './records';

export interface ServiceAccess {
  serverURL: string;
  sessionToken: string;
}

interface SessionOptions extends ServiceAccess {
  args: MeldoRtkJoinArgs;
  /** The session before this one has to be over first. */
  previousEnd: Promise<void> | undefined;
  callbacks?: MeldoRtkJoinCallbacks;
  localTracks?: readonly VantroLocalTrack[];
  /** Beside those of every conference. */
  conferenceOptions?: Parameters<VantroConnection['initVantroConference']>[1];
  /** Called when the conference exists, before it is joined. */
  prepare?(conference: VantroConference): void;
  /** Gives the function that takes back what it did; called before anything is closed. */
  onJoined(conference: VantroConference): () => void;
  // How a joined conference can end without us. The session ends right after that.
  onFailed?(error: MeldoRtkConferenceError): void;
  onKicked?(initiatorId: string, reason?: string): void;
}

/**
 * A conference with the connection that it needs, from the join to the end. What it opens it closes,
 * however far the join has come when somebody calls `end`.
 */
export class ConferenceSession {
  /** From when it begins to end. */
  hasEnded = false;
  /** Fulfils when nothing is left of it. */
  readonly ended: Promise<void>;
  /** Nothing before signalling is up. */
  private conference: VantroConference | undefined;
  private connection: VantroConnection | undefined;
  private readonly earlyTracks: Set<VantroLocalTrack>;
  /** Together two cameras or screens could get the same name. */
  private readonly additions = new Lock();
  private readonly closed = new Deferred();
  /** Rejects with what keeps the join from going on. */
  private readonly obstacle = new Deferred<never>();
  /** Only a joined conference is followed. */
  private stopFollowing: (() => void) | undefined;

  constructor(private readonly options: SessionOptions) {
    this.ended = this.closed.unwrap();
    this.earlyTracks = new Set(options.localTracks);
    ignoreUnhandledRejection(this.obstacle.unwrap());
  }

  /** Fulfils with our id in the conference. Whatever it rejects with, nothing is open then. */
  async join(): Promise<string> {
    try {
      await this.options.previousEnd;
      const connection = await this.connect();
      return await this.enter(connection);
    } catch (error) {
      const reason = this.hasEnded ? createAbortError() : error;
      await this.end();
      throw reason;
    }
  }

  /** Also cancels a join that still runs. */
  end(): Promise<void> {
    if (!this.hasEnded) {
      this.hasEnded = true;
      this.obstacle.reject(createAbortError());
      this.stopFollowing?.();
      this.closed.resolve(this.close());
    }
    return this.ended;
  }

  /** A track that comes before the conference is there waits for it. */
  async addLocalTrack(track: VantroLocalTrack): Promise<void> {
    if (!this.conference) {
      this.earlyTracks.add(track);
      return;
    }
    await withLock(this.additions, () => this.add(track));
  }

  private async connect(): Promise<VantroConnection> {
    this.throwIfEnded();
    const { serverURL, sessionToken, args, callbacks } = this.options;
    const library = getLibrary();
    const { CONNECTION_ESTABLISHED, CONNECTION_FAILED } = library.VantroConnectionEvents;
    const connection = library.createConnection(
      undefined,
      undefined,
      buildConnectionOptions(serverURL, sessionToken, args),
    );
    this.connection = connection;
    connection.addEventListener(CONNECTION_FAILED, this.fail);
    await this.unlessFailed(
      new Promise<void>(resolve => {
        connection.addEventListener(CONNECTION_ESTABLISHED, resolve);
        connection.connect();
      }),
    );
    callbacks?.onConnectionEstablished();
    return connection;
  }

  private async enter(connection: VantroConnection): Promise<string> {
    this.throwIfEnded();
    const { serverURL, args, callbacks, conferenceOptions, prepare } = this.options;
    const conference = connection.initVantroConference(args.conferenceId.toLowerCase(), {
      ...buildConferenceOptions(serverURL, args.roomName),
      ...conferenceOptions,
    });
    this.conference = conference;
    this.followEnd(conference);
    this.introduceUs(conference);
    prepare?.(conference);
    await Promise.all([...this.earlyTracks].map(track => this.addLocalTrack(track)));
    this.throwIfEnded();
    const joined = conference.join();
    callbacks?.onJoinInProgress();
    await this.unlessFailed(joined);
    this.stopFollowing = this.options.onJoined(conference);
    return conference.myUserId()!;
  }

  private followEnd(conference: VantroConference): void {
    const { CONFERENCE_FAILED, CONFERENCE_LEFT, KICKED } = getLibrary().VantroConferenceEvents;
    conference.on(CONFERENCE_FAILED, this.fail);
    conference.on(CONFERENCE_LEFT, () => void this.end());
    conference.on(KICKED, (actor?: Pick<VantroParticipant, 'getId'>, reason?: string) => {
      if (this.hasEnded) return;
      this.options.onKicked?.(actor?.getId() ?? '', reason);
      void this.end();
    });
  }

  private introduceUs(conference: VantroConference): void {
    const { participant } = this.options.args;
    const { UserInfo, ParticipantInfo } = MeldoRtkParticipantProperty;
    conference.setDisplayName(participant.displayName ?? '');
    for (const { name, value } of [
      buildParticipantProperty(UserInfo, mapToMeldoRtkUserInfo(participant)),
      buildParticipantProperty(ParticipantInfo, { anonymousId: participant.anonymousId }),
    ]) {
      conference.setLocalParticipantProperty(name, value);
    }
  }

  private async add(track: VantroLocalTrack): Promise<void> {
    const { conference } = this;
    const isUnwanted = () => this.hasEnded || track.disposed;
    if (!conference || isUnwanted() || conference.getLocalTracks().includes(track)) return;
    try {
      await conference.addTrack(track);
      // The library gave its tracks back before it had this one.
      if (this.hasEnded && track.conference === conference) conference.onLocalTrackRemoved(track);
    } catch (error) {
      if (!isUnwanted()) throw error;
    }
  }

  private async unlessFailed<Result>(step: Promise<Result>): Promise<Result> {
    const result = await Promise.race([step, this.obstacle.unwrap()]);
    this.throwIfEnded();
    return result;
  }

  private throwIfEnded(): void {
    if (this.hasEnded) throw createAbortError();
  }

  private readonly fail = (code: string, ...details: unknown[]): void => {
    if (this.hasEnded) return;
    const error = new MeldoRtkConferenceError(code, details);
    if (!this.stopFollowing) {
      this.obstacle.reject(error);
      return;
    }
    this.options.onFailed?.(error);
    void this.end();
  };

  private async close(): Promise<void> {
    try {
      await this.conference?.leave();
    } catch (error) {
      getLogger('MeldoRtk').warn('The conference was not left in order:', error);
    }
    await this.connection?.disconnect();
    await this.options.previousEnd;
  }
}
