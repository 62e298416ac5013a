import type { VantroConference } from '../../VantroConference';
import { VantroTrackError } from '../../VantroTrackError';
import { VantroTrackErrors } from '../../errors';
import { VantroTrackEvents } from '../../events';
import { VideoType } from '../../mediaTypes';
import { browser } from '../util/EngineCapabilities';
import { getLogger } from '../util/logger';
import type { TracedPeerConnection } from './TracedPeerConnection';
import { VantroTrack } from './VantroTrack';
import { releaseStream } from './releaseStream';
import { nameResolution } from './videoQuality';

const logger = getLogger('modules/RTC/VantroLocalTrack');

/** A camera hands out nothing for a moment when it starts or turns. */
const NO_DATA_DELAY_MS = 4000;

export type FacingMode = 'user' | 'environment';

/** Opens the camera under a track again, or the other one. */
export type CaptureAgain = (facingMode?: FacingMode) => Promise<MediaStreamTrack>;

export interface LocalTrackDescription {
  stream: MediaStream;
  track: MediaStreamTrack;
  mediaType: 'audio' | 'video';
  videoType?: VideoType;
  deviceId?: string;
  sourceType?: string;
  /** Without it a muted camera stays open. */
  captureAgain?: CaptureAgain;
}

/** A microphone, camera or shared screen of this device. */
export class VantroLocalTrack extends VantroTrack {
  conference: VantroConference | undefined;
  disposed = false;
  readonly rtcId: number;
  readonly deviceId: string | undefined;
  readonly sourceType: string | undefined;
  /** The largest height that may be sent; nothing while nobody limits it. */
  private sendLimit: number | undefined;

  /** Set by the conference. */
  muteHandler: (() => void) | undefined;
  audioLevelHandler: ((level: number, peerconnection?: TracedPeerConnection) => void) | undefined;

  private readonly stream: MediaStream;
  private track: MediaStreamTrack | undefined;
  private readonly captureAgain: CaptureAgain | undefined;
  private muted = false;
  private facingMode: FacingMode | undefined;
  private capturedResolution: number | undefined;
  private noDataTimer: ReturnType<typeof setTimeout> | undefined;
  /** Muting, unmuting and disposing take turns. */
  private lastStep: Promise<unknown> = Promise.resolve();

  constructor(rtcId: number, description: LocalTrackDescription) {
    super(description.track.id, description.mediaType, description.videoType);
    this.rtcId = rtcId;
    this.deviceId = description.deviceId;
    this.sourceType = description.sourceType;
    this.stream = description.stream;
    this.captureAgain = description.captureAgain;
    this.useTrack(description.track);
  }

  isLocal(): boolean {
    return true;
  }

  getStream(): MediaStream {
    return this.stream;
  }

  getTrack(): MediaStreamTrack | undefined {
    return this.track;
  }

  setConference(conference: VantroConference | undefined): void {
    this.conference = conference;
  }

  isMuted(): boolean {
    return this.muted;
  }

  /** The named resolution in which the video is captured. */
  get resolution(): number | undefined {
    return this.capturedResolution;
  }

  get maxEnabledResolution(): number | undefined {
    if (this.sendLimit === undefined || this.resolution === undefined) return this.resolution;
    return Math.min(this.resolution, this.sendLimit);
  }

  /** Gives whether the answer of `maxEnabledResolution` is another one now. */
  limitResolution(maxHeight: number): boolean {
    const before = this.maxEnabledResolution;
    this.sendLimit = maxHeight;
    return this.maxEnabledResolution !== before;
  }

  getCameraFacingMode(): FacingMode | undefined {
    if (this.videoType !== VideoType.CAMERA) return undefined;
    // A computer's camera doesn't say where it looks: at the one who sits before it.
    const mode = this.track?.getSettings().facingMode ?? this.facingMode;
    return mode === 'environment' ? 'environment' : 'user';
  }

  isReceivingData(): boolean {
    return !!this.track && this.track.readyState === 'live' && !this.track.muted;
  }

  mute(): Promise<void> {
    return this.inTurn(() => this.setMuted(true));
  }

  unmute(): Promise<void> {
    return this.inTurn(() => this.setMuted(false));
  }

  /** The other camera, under the same track. */
  switchCamera(): Promise<void> {
    return this.inTurn(async () => {
      const facingMode = this.getCameraFacingMode() === 'environment' ? 'user' : 'environment';
      const track = this.track as (MediaStreamTrack & { _switchCamera?(): void }) | undefined;
      if (track?._switchCamera) {
        track._switchCamera();
      } else if (track && this.captureAgain) {
        // Many devices open only one camera at a time.
        this.dropTrack();
        const other = await this.captureAgain(facingMode);
        other.enabled = !this.muted;
        this.useTrack(other);
        await this.conference?._addLocalTrackToPc(this);
      }
      this.facingMode = facingMode;
    });
  }

  /** Leaves the conference, if it is in one, and gives the device back. */
  dispose(): Promise<void> {
    return this.inTurn(async () => {
      if (this.disposed) return;
      try {
        await this.conference?.removeTrack(this);
      } finally {
        // Also when the others could not be told.
        this.conference?.onLocalTrackRemoved(this);
        this.disposed = true;
        this.stopStream();
        this.eventEmitter.removeAllListeners();
      }
    });
  }

  stopStream(): void {
    // The phone's engine holds a device, and says that the screen is shared, until it is told.
    const track = this.track as (MediaStreamTrack & { release?(): void }) | undefined;
    this.dropTrack();
    track?.release?.();
    releaseStream(this.stream);
  }

  /** Tells the others in the conference, who can't see it in the media. */
  _sendMuteStatus(muted: boolean): void {
    if (this.conference?._setTrackMuteStatus(this.getType(), this, muted)) {
      this.conference.room?.sendPresence();
    }
  }

  private inTurn<Result>(step: () => Promise<Result>): Promise<Result> {
    const result = this.lastStep.then(step);
    this.lastStep = result.catch(() => {});
    return result;
  }

  private async setMuted(muted: boolean): Promise<void> {
    if (this.disposed) throw new VantroTrackError(VantroTrackErrors.TRACK_IS_DISPOSED);
    if (this.muted === muted) return;
    if (this.isSwitchedOffWhileMuted()) await this.setCapturing(!muted);
    else if (this.track) this.track.enabled = !muted;
    this.muted = muted;
    this._sendMuteStatus(muted);
    this.eventEmitter.emit(VantroTrackEvents.TRACK_MUTE_CHANGED);
  }

  private isSwitchedOffWhileMuted(): boolean {
    return (
      this.videoType === VideoType.CAMERA &&
      !!this.captureAgain &&
      browser.doesVideoMuteByStreamRemove()
    );
  }

  private async setCapturing(on: boolean): Promise<void> {
    if (on) {
      this.useTrack(await this.captureAgain!(this.facingMode));
      await this.conference?._addLocalTrackToPc(this);
    } else {
      this.dropTrack();
      await this.conference?._removeLocalTrackFromPc(this);
    }
  }

  private useTrack(track: MediaStreamTrack): void {
    this.track = track;
    if (!this.stream.getTracks().includes(track)) this.stream.addTrack(track);
    const { width, height } = track.getSettings();
    if (this.isVideoTrack() && width && height) {
      this.capturedResolution = nameResolution(Math.min(width, height));
    }
    track.addEventListener('ended', this.onEnded);
    track.addEventListener('mute', this.onDataStopped);
    track.addEventListener('unmute', this.onDataResumed);
  }

  private dropTrack(): void {
    const { track } = this;
    if (!track) return;
    this.onDataResumed();
    track.removeEventListener('ended', this.onEnded);
    track.removeEventListener('mute', this.onDataStopped);
    track.removeEventListener('unmute', this.onDataResumed);
    track.stop();
    this.stream.removeTrack(track);
    this.track = undefined;
  }

  private readonly onEnded = () => {
    logger.info(`Track ${this.id} was ended from outside`);
    this.onDataResumed();
    this.eventEmitter.emit(VantroTrackEvents.LOCAL_TRACK_STOPPED);
  };

  private readonly onDataStopped = () => {
    clearTimeout(this.noDataTimer);
    this.noDataTimer = setTimeout(
      () => this.eventEmitter.emit(VantroTrackEvents.NO_DATA_FROM_SOURCE),
      NO_DATA_DELAY_MS,
    );
  };

  private readonly onDataResumed = () => clearTimeout(this.noDataTimer);
}
