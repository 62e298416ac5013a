/*
 * Puts one front over the local tracks, the conference and the stage connection, and passes most
 * calls straight to one of the three. What it adds is the work that spans them: newly opened
 * tracks are handed to the conference, and the id that a join gives is passed to the stage, which
 * compares orders with it. init() loads and sets up the library that the parts later fetch through
 * getLibrary(), so it belongs before the first track or join. dispose() ends all three parts and
 * the watch on the network.
 */
import type { NetworkManager, NetworkStatus } from '../api';
import { MeldoRtkConference } from './MeldoRtkConference';
import { MeldoRtkLocalTracksManager } from './MeldoRtkLocalTracksManager';
import type { CreateLocalTracksOptions } from './MeldoRtkLocalTracksManager';
import { MeldoRtkStage } from './MeldoRtkStage';
import { loadLibrary } from './library';
import { initLogging } from './logging';
import { buildInitOptions } from './options';
import type {
  CloudRecorder,
  LocalTrackDeviceType,
  MeldoRtkJoinArgs,
  MeldoRtkJoinCallbacks,
  MeldoRtkLocalTrack,
  MeldoRtkRemoteParticipant,
  MeldoRtkRemoteTrack,
  ReceiverConstraints,
} from './records';

/**
 * The conference engine, and the only door to the client library: whoever uses it gets plain
 * records and events. Listeners stay until they are removed, whatever conferences come and go.
 */
export class MeldoRtk {
  /**
   * Has to stand above addLocalTrackEventListener: field initializers run from top to bottom, and
   * that one reads this field.
   */
  private readonly localTracksManager = new MeldoRtkLocalTracksManager();
  private readonly conference: MeldoRtkConference;
  private readonly stage: MeldoRtkStage;
  private stopWatchingNetwork: (() => void) | undefined;
  /**
   * Lets an init() that is still waiting see that dispose() has run meanwhile.
   */
  private isDisposed = false;

  readonly addLocalTrackEventListener = this.localTracksManager.addEventListener;
  /**
   * This one and the three below are assigned in the constructor, because their owners are made
   * only there. The owners have bound them already, so they can be passed around without their
   * object.
   */
  readonly addConferenceEventListener: MeldoRtkConference['addConferenceEventListener'];
  readonly addRemoteParticipantEventListener: MeldoRtkConference['addRemoteParticipantEventListener'];
  readonly addRemoteTrackEventListener: MeldoRtkConference['addRemoteTrackEventListener'];
  readonly addStageEventListener: MeldoRtkStage['addEventListener'];

  constructor(
    serverURL: string | undefined,
    sessionToken: string | undefined,
    private readonly network: Pick<NetworkManager, 'getStatus' | 'subscribe'>,
  ) {
    const access = { serverURL: serverURL ?? '', sessionToken: sessionToken ?? '' };
    this.conference = new MeldoRtkConference(access);
    this.stage = new MeldoRtkStage(access);
    this.addConferenceEventListener = this.conference.addConferenceEventListener;
    this.addRemoteParticipantEventListener = this.conference.addRemoteParticipantEventListener;
    this.addRemoteTrackEventListener = this.conference.addRemoteTrackEventListener;
    this.addStageEventListener = this.stage.addEventListener;
  }

  /** The library is made once a process, and each run gives it its network. */
  async init(): Promise<void> {
    const library = await loadLibrary();
    initLogging();
    // The library reads its settings from there.
    const settings = globalThis.localStorage as { initializing?: Promise<void> } | undefined;
    // Without a storage, or without a pending promise on it, this passes at once. If the loading
    // fails, the rejection is swallowed and the setup goes on.
    await settings?.initializing?.catch(() => undefined);
    library.initLib(buildInitOptions());
    // dispose() may have run during one of the waits above, when there was no stopWatchingNetwork
    // to call yet. Subscribing now would leave a listener that nothing removes.
    if (this.isDisposed) return;
    // Only 'offline' counts as having no network; any other status is passed on as true.
    const tellNetwork = (status: NetworkStatus) => library.setNetworkInfo(status !== 'offline');
    // Told once directly, so that the library has the present state without waiting for a change.
    tellNetwork(this.network.getStatus());
    this.stopWatchingNetwork = this.network.subscribe(tellNetwork);
  }

  /** Opens what isn't open yet. The new tracks join the conference, or the next one. */
  async createLocalTracks(options: CreateLocalTracksOptions): Promise<MeldoRtkLocalTrack[]> {
    // Tracks that were open before are not in the result: with the camera open, asking for
    // microphone and camera gives just the microphone's record.
    const created = await this.localTracksManager.createLocalTracks(options);
    try {
      for (const { trackId } of created) {
        // It may be released again already.
        const track = this.localTracksManager.getVantroTrackById(trackId);
        // Does nothing while there has been no session. The track then gets into the next
        // conference through getLocalTracks() in joinConference().
        if (track) await this.conference.addLocalTrack(track);
      }
    } catch (error) {
      // Releases every track that this call opened, also those that the conference has taken
      // already, so the caller isn't left with half of them. Tracks from earlier calls stay open,
      // and an id that is gone already is passed over.
      await Promise.all(created.map(({ trackId }) => this.disposeTrack(trackId)));
      throw error;
    }
    return created;
  }

  disposeTrack(trackId: string): Promise<void> {
    return this.localTracksManager.disposeTrack(trackId);
  }

  /**
   * Gives null when no such device is open; it doesn't open one.
   */
  muteTrack(deviceType: LocalTrackDeviceType): Promise<MeldoRtkLocalTrack | null> {
    return this.localTracksManager.muteTrack(deviceType);
  }

  unmuteTrack(deviceType: LocalTrackDeviceType): Promise<MeldoRtkLocalTrack | null> {
    return this.localTracksManager.unmuteTrack(deviceType);
  }

  /**
   * Rejects for an unknown id. After the switch it looks for a new facing mode at 100, 300 and 600
   * ms, so it can take about 600 ms longer than the switch itself.
   */
  switchCamera(trackId: string): Promise<MeldoRtkLocalTrack['facingMode']> {
    return this.localTracksManager.switchCamera(trackId);
  }

  setVideoEffect(names: readonly string[] | null): void {
    this.localTracksManager.setVideoEffect(names);
  }

  /**
   * Unlike disposeTrack() this doesn't queue behind a device that is opening. Such a device is
   * released as soon as it has opened, and its createLocalTracks() gives an empty list.
   */
  disposeLocalTracks(): Promise<void> {
    return this.localTracksManager.disposeLocalTracks();
  }

  setRaisedHand(handRaised: boolean, handRaiseOrder?: number, serverTimestamp?: number): void {
    this.conference.setRaisedHand(handRaised, handRaiseOrder, serverTimestamp);
  }

  muteParticipant(participantId: string): void {
    this.conference.muteParticipant(participantId);
  }

  kickParticipant(participantId: string): void {
    this.conference.kickParticipant(participantId);
  }

  /** To one participant, or with an empty id to everybody. */
  sendScreenShareDrawMessage(to: string, value: string): void {
    this.conference.sendScreenShareDrawMessage(to, value);
  }

  setReceiverConstraints(constraints: ReceiverConstraints): void {
    this.conference.setReceiverConstraints(constraints);
  }

  setSenderVideoConstraint(maxFrameHeight: number): Promise<void> {
    return this.conference.setSenderVideoConstraint(maxFrameHeight);
  }

  /** What we hear, not what the others say. */
  setRemoteAudioMuted(isMuted: boolean): void {
    this.conference.setRemoteAudioMuted(isMuted);
  }

  /** Gives our id in the conference. */
  async joinConference(
    args: MeldoRtkJoinArgs,
    callbacks: MeldoRtkJoinCallbacks,
    signal: AbortSignal,
  ): Promise<string> {
    // What is open at this moment goes into the join. Tracks that open while the join runs reach
    // the session through createLocalTracks().
    const localTracks = this.localTracksManager.getLocalTracks();
    const participantId = await this.conference.connect(args, callbacks, localTracks, signal);
    // Reached only when the join succeeds; after a failed one the stage keeps the id it had.
    this.stage.setLocalParticipantId(participantId);
    return participantId;
  }

  /** Cancels a join that still runs. */
  leaveConference(): Promise<void> {
    // Comes before the disconnect, so that the stage stops matching orders to the old id at once,
    // however long leaving takes.
    this.stage.setLocalParticipantId(undefined);
    return this.conference.disconnect();
  }

  getRemoteParticipants(): MeldoRtkRemoteParticipant[] {
    return this.conference.getRemoteParticipants();
  }

  getCloudRecorder(): CloudRecorder | undefined {
    return this.conference.getCloudRecorder();
  }

  getRemoteTracks(): MeldoRtkRemoteTrack[] {
    return this.conference.getRemoteTracks();
  }

  /**
   * Only starts the connection: there is nothing to await, and a failed join isn't reported to the
   * caller.
   */
  connectStage(args: MeldoRtkJoinArgs): void {
    this.stage.connect(args);
  }

  disconnectStage(): Promise<void> {
    return this.stage.disconnect();
  }

  /**
   * Returns before the work is done: leaving both conferences and releasing the devices are
   * started here and go on by themselves.
   */
  dispose(): void {
    this.isDisposed = true;
    this.stopWatchingNetwork?.();
    this.conference.dispose();
    this.stage.dispose();
    this.localTracksManager.dispose();
  }
}
