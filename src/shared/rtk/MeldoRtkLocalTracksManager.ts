import type { VantroLocalTrack } from '../../../vantro-client';
import { mediaEngine } from '../platform';
import { SentryLogger } from '../reporting';
import { Lock, TypedEventEmitter, delay, withLock } from '../utilities';
import type { LocalTrackEvents } from './events';
import { getLibrary } from './library';
import { getDeviceType, mapToMeldoRtkLocalTrack, videoTypeOf } from './mapTracks';
import type { LocalTrackDeviceType, MeldoRtkLocalTrack } from './records';

export interface CreateLocalTracksOptions {
  deviceTypes: readonly LocalTrackDeviceType[];
  mutedDeviceTypes?: readonly LocalTrackDeviceType[];
}

/** A phone doesn't tell when the other camera has taken over. */
const CAMERA_SWITCH_DELAYS_MS = [100, 200, 300];

/** Holds the microphone, the camera and the shared screen, from their opening to their release. */
export class MeldoRtkLocalTracksManager {
  private readonly localTracks = new Map<
    string,
    { track: VantroLocalTrack; stopListening: () => void }
  >();
  /** Devices open and change one after the other, in the order in which that was asked for. */
  private readonly localTracksLock = new Lock();
  private readonly emitter = new TypedEventEmitter<LocalTrackEvents>();
  private videoEffectNames: readonly string[] | null = null;
  private isDisposed = false;
  /** Grows whenever everything is released; a device asked for before that is no longer wanted. */
  private releaseCount = 0;

  readonly addEventListener = this.emitter.addEventListener.bind(this.emitter);

  /** All or none, and none unmuted that should be muted. Gives what was missing until now. */
  async createLocalTracks({
    deviceTypes,
    mutedDeviceTypes = [],
  }: CreateLocalTracksOptions): Promise<MeldoRtkLocalTrack[]> {
    const { releaseCount } = this;
    const isWanted = () => !this.isDisposed && this.releaseCount === releaseCount;
    return withLock(this.localTracksLock, async () => {
      const devices = deviceTypes.filter(deviceType => !this.findTrack(deviceType));
      if (!isWanted() || !devices.length) return [];

      const created = await getLibrary().createLocalTracks({ devices });
      try {
        await Promise.all(
          created
            .filter(track => isWanted() && mutedDeviceTypes.includes(getDeviceType(track)))
            .map(track => track.mute()),
        );
      } catch (error) {
        await Promise.all(created.map(release));
        throw error;
      }
      if (!isWanted()) {
        await Promise.all(created.map(release));
        return [];
      }
      for (const track of created) this.keep(track);
      this.applyVideoEffect(created);
      return created.map(mapToMeldoRtkLocalTrack);
    });
  }

  disposeTrack(trackId: string): Promise<void> {
    return withLock(this.localTracksLock, () => this.drop(trackId));
  }

  muteTrack(deviceType: LocalTrackDeviceType): Promise<MeldoRtkLocalTrack | null> {
    return this.change(deviceType, track => track.mute());
  }

  unmuteTrack(deviceType: LocalTrackDeviceType): Promise<MeldoRtkLocalTrack | null> {
    return this.change(deviceType, track => track.unmute());
  }

  /** Gives where the camera looks then, which is as before when the phone doesn't switch in time. */
  async switchCamera(trackId: string): Promise<MeldoRtkLocalTrack['facingMode']> {
    const track = this.getVantroTrackById(trackId);
    if (!track) throw new Error(`MeldoRtkLocalTracksManager: track ${trackId} not found`);
    const readFacingMode = () => track.getCameraFacingMode() ?? null;
    const before = await withLock(this.localTracksLock, async () => {
      const facingMode = readFacingMode();
      await track.switchCamera();
      return facingMode;
    });
    for (const delayMs of CAMERA_SWITCH_DELAYS_MS) {
      await delay(delayMs);
      if (readFacingMode() !== before) break;
    }
    return readFacingMode();
  }

  /** For this camera and all that come after it. */
  setVideoEffect(names: readonly string[] | null): void {
    if (JSON.stringify(names) === JSON.stringify(this.videoEffectNames)) return;
    this.videoEffectNames = names;
    this.applyVideoEffect(this.getLocalTracks());
  }

  /** Doesn't wait for a device that is just opening: a person may have to allow that first. */
  async disposeLocalTracks(): Promise<void> {
    this.releaseCount += 1;
    await Promise.all([...this.localTracks.keys()].map(trackId => this.drop(trackId)));
  }

  /** In the order in which they were created. */
  getLocalTracks(): VantroLocalTrack[] {
    return [...this.localTracks.values()].map(({ track }) => track);
  }

  getVantroTrackById(trackId: string): VantroLocalTrack | undefined {
    return this.localTracks.get(trackId)?.track;
  }

  dispose(): void {
    if (this.isDisposed) return;
    this.isDisposed = true;
    void this.disposeLocalTracks();
    this.emitter.clear();
  }

  private findTrack(deviceType: LocalTrackDeviceType): VantroLocalTrack | undefined {
    return this.getLocalTracks().find(track => getDeviceType(track) === deviceType);
  }

  private change(
    deviceType: LocalTrackDeviceType,
    apply: (track: VantroLocalTrack) => Promise<void>,
  ): Promise<MeldoRtkLocalTrack | null> {
    return withLock(this.localTracksLock, async () => {
      const track = this.findTrack(deviceType);
      if (!track) return null;
      await apply(track);
      return mapToMeldoRtkLocalTrack(track);
    });
  }

  private keep(track: VantroLocalTrack): void {
    const { VantroTrackEvents } = getLibrary();
    const trackId = track.getId();
    const listeners = [
      track.on(VantroTrackEvents.TRACK_MUTE_CHANGED, () =>
        this.emitter.emit('localTrack.muteChanged', { trackId, muted: track.isMuted() }),
      ),
      track.on(VantroTrackEvents.TRACK_VIDEOTYPE_CHANGED, () =>
        this.emitter.emit('localTrack.videoTypeChanged', {
          trackId,
          videoType: videoTypeOf(track),
        }),
      ),
      track.on(VantroTrackEvents.NO_DATA_FROM_SOURCE, () =>
        this.emitter.emit('localTrack.noDataFromSource', { trackId }),
      ),
      track.on(VantroTrackEvents.LOCAL_TRACK_STOPPED, () =>
        this.emitter.emit('localTrack.stopped', {
          trackId,
          mediaType: track.getType(),
          videoType: videoTypeOf(track),
        }),
      ),
    ];
    const stopListening = () => listeners.forEach(remove => remove());
    this.localTracks.set(trackId, { track, stopListening });
  }

  private async drop(trackId: string): Promise<void> {
    const entry = this.localTracks.get(trackId);
    if (!entry) return;
    this.localTracks.delete(trackId);
    entry.stopListening();
    await release(entry.track);
  }

  private applyVideoEffect(tracks: VantroLocalTrack[]): void {
    const camera = tracks.find(track => videoTypeOf(track) === 'camera')?.getTrack();
    if (camera) mediaEngine.setVideoEffects(camera, this.videoEffectNames);
  }
}

async function release(track: VantroLocalTrack): Promise<void> {
  // The device goes off now; until the conference knows of it can take as long as the line is bad.
  track.getTrack()?.stop();
  try {
    await track.dispose();
  } catch (error) {
    if (track.disposed) return;
    SentryLogger.logError(error, { trackId: track.getId() });
    track.stopStream();
  }
}
