/*
 * Runs one conference session after another and turns what happens in them into events for
 * listeners that outlast each session. connect() makes a session and gives it the end of the one
 * before; its onJoined leads to follow(), which sets the joined state, attaches the remote tracks
 * and starts listening. The function that follow() returns undoes all of this. Most actions and
 * getters go through that joined state, so outside a conference they do nothing or give an empty
 * result.
 */
import type { VantroConference, VantroLocalTrack } from '../../../vantro-client';
import { TypedEventEmitter } from '../utilities';
import { ConferenceSession } from './ConferenceSession';
import type { ServiceAccess } from './ConferenceSession';
import { MeldoRtkRemoteTracksManager } from './MeldoRtkRemoteTracksManager';
import { RemoteParticipants } from './RemoteParticipants';
import { buildScreenShareDrawMessage } from './endpointMessages';
import type { ConferenceEvents, RemoteParticipantEvents } from './events';
import { followConferenceEvents } from './followConferenceEvents';
import { getLogger } from './logging';
import { MeldoRtkParticipantProperty, buildParticipantProperty } from './participantProperties';
import type {
  CloudRecorder,
  MeldoRtkJoinArgs,
  MeldoRtkJoinCallbacks,
  MeldoRtkRemoteParticipant,
  MeldoRtkRemoteTrack,
  ReceiverConstraints,
} from './records';

/** The conference that we are in: the room's main one or that of a session hall. */
export class MeldoRtkConference {
  private readonly remoteTracksManager = new MeldoRtkRemoteTracksManager();
  private readonly conferenceEmitter = new TypedEventEmitter<ConferenceEvents>();
  private readonly participantEmitter = new TypedEventEmitter<RemoteParticipantEvents>();
  /** The latest, which may have ended. */
  private session: ConferenceSession | undefined;
  /**
   * Set by follow() and cleared by the function it returns. Each conference gets a new object
   * here, so a delayed callback can tell by identity whether it still belongs to the current one.
   */
  private joined: { conference: VantroConference; participants: RemoteParticipants } | undefined;
  /**
   * Handed to followConferenceEvents() as a function and not as a value, so that the present state
   * is read there. Falls back to false with the end of the conference.
   */
  private handIsRaised = false;

  readonly addConferenceEventListener = this.conferenceEmitter.addEventListener.bind(
    this.conferenceEmitter,
  );
  readonly addRemoteParticipantEventListener = this.participantEmitter.addEventListener.bind(
    this.participantEmitter,
  );
  readonly addRemoteTrackEventListener = this.remoteTracksManager.addEventListener;

  constructor(private readonly access: ServiceAccess) {}

  /** Whatever conference there was before ends first. */
  async connect(
    args: MeldoRtkJoinArgs,
    callbacks: MeldoRtkJoinCallbacks,
    localTracks: readonly VantroLocalTrack[],
    signal: AbortSignal,
  ): Promise<string> {
    const { conferenceId } = args;
    // Building these options already calls end() on the former session, and the new one receives
    // the promise of that end as previousEnd.
    const session = new ConferenceSession({
      ...this.access,
      args,
      previousEnd: this.session?.end(),
      callbacks,
      localTracks,
      onJoined: conference => this.follow(conference),
      onFailed: error => this.conferenceEmitter.emit('conference.failed', { conferenceId, error }),
      onKicked: (initiatorId, reason) =>
        this.conferenceEmitter.emit('conference.kicked', { conferenceId, initiatorId, reason }),
    });
    // Stored before the join is awaited: disconnect() can then cancel a running join, and
    // addLocalTrack() reaches the new session instead of the old one.
    this.session = session;

    const cancel = () => void session.end();
    // A signal that was aborted earlier fires no further event, so the listener below would miss
    // it.
    if (signal.aborted) cancel();
    signal.addEventListener('abort', cancel);
    try {
      const participantId = await session.join();
      this.conferenceEmitter.emit('conference.joined');
      // Set up only after the join has succeeded, so a failed join brings no 'conference.left'. It
      // isn't awaited, as it waits for the end of the whole conference.
      void session.ended.then(() =>
        afterwards(() => this.conferenceEmitter.emit('conference.left')),
      );
      return participantId;
    } finally {
      // From here on the signal has no more power over the session: aborting it after the join
      // doesn't leave the conference, which takes disconnect().
      signal.removeEventListener('abort', cancel);
    }
  }

  /** Cancels a join that still runs. */
  async disconnect(): Promise<void> {
    await this.session?.end();
  }

  /**
   * Goes to the latest session even when its join is still running, unlike the methods that need
   * the joined state.
   */
  async addLocalTrack(track: VantroLocalTrack): Promise<void> {
    await this.session?.addLocalTrack(track);
  }

  /**
   * A hand raised outside a joined conference is dropped and not made up for by the next join.
   */
  setRaisedHand(handRaised: boolean, handRaiseOrder?: number, serverTimestamp?: number): void {
    if (!this.joined) return;
    const hand = { handRaised, handRaiseOrder, serverTimestamp };
    const { name, value } = buildParticipantProperty(MeldoRtkParticipantProperty.RaisedHand, hand);
    this.joined.conference.setLocalParticipantProperty(name, value);
    // Comes last, so that the flag keeps its old value when setting the property throws.
    this.handIsRaised = handRaised;
  }

  muteParticipant(participantId: string): void {
    this.joined?.conference.muteParticipant(participantId);
  }

  kickParticipant(participantId: string): void {
    this.joined?.conference.kickParticipant(participantId);
  }

  sendScreenShareDrawMessage(to: string, value: string): void {
    try {
      this.joined?.conference.sendEndpointMessage(to, buildScreenShareDrawMessage(value));
    } catch (error) {
      getLogger('MeldoRtk').warn('A drawing message was not sent:', error);
    }
  }

  setReceiverConstraints(constraints: ReceiverConstraints): void {
    this.joined?.conference.setReceiverConstraints(constraints);
  }

  async setSenderVideoConstraint(maxFrameHeight: number): Promise<void> {
    await this.joined?.conference.setSenderVideoConstraint(maxFrameHeight);
  }

  setRemoteAudioMuted(isMuted: boolean): void {
    this.remoteTracksManager.setRemoteAudioMuted(isMuted);
  }

  getRemoteParticipants(): MeldoRtkRemoteParticipant[] {
    return this.joined?.participants.getAll() ?? [];
  }

  getCloudRecorder(): CloudRecorder | undefined {
    return this.joined?.participants.getRecorder();
  }

  getRemoteTracks(): MeldoRtkRemoteTrack[] {
    return this.remoteTracksManager.getRemoteTracks();
  }

  dispose(): void {
    // Not awaited, and the emitters are cleared right below, so 'conference.left' for this last
    // leave reaches no listener.
    void this.disconnect();
    this.remoteTracksManager.dispose();
    this.conferenceEmitter.clear();
    this.participantEmitter.clear();
  }

  private follow(conference: VantroConference): () => void {
    const participants = new RemoteParticipants(conference, this.participantEmitter);
    const joined = { conference, participants };
    this.joined = joined;
    this.remoteTracksManager.attach(conference);
    const stopFollowing = followConferenceEvents(
      conference,
      this.conferenceEmitter,
      () => this.handIsRaised,
    );
    // RemoteParticipants takes in a recorder that is there from the start without an event, so it
    // is announced here.
    const recorder = participants.getRecorder();
    if (recorder) {
      afterwards(() => {
        // The conference may have ended before the timeout ran, or another may have begun.
        // Comparing the object catches both, where a check for undefined would miss the second.
        if (this.joined !== joined) return;
        this.participantEmitter.emit('cloudRecorder.added', { recorder });
      });
    }
    // The listeners go first, so that nothing is reported while the state is taken down. Muted
    // remote audio is left as it is, since it holds for the next conference too.
    return () => {
      stopFollowing();
      participants.stop();
      this.remoteTracksManager.detach();
      this.joined = undefined;
      this.handIsRaised = false;
    };
  }
}

/** Once those who waited for a join or a leave have gone on: other listeners than now hear of it. */
function afterwards(callback: () => void): void {
  // A timer runs after the promise callbacks that are already due, so code that awaits connect()
  // can go on and add its listeners first.
  setTimeout(callback, 0);
}
