/*
 * Captures microphones, cameras and screens as local tracks, and keeps the tracks and the bridge
 * channel of one conference. The static half serves the whole library: it turns what the engine
 * captures into descriptions and those into tracks, and shares one emitter, one track counter and
 * one chosen audio output. A new track belongs to no conference until addLocalTrack is called on
 * an instance. The instance half needs initializeBridgeChannel before most messages can be sent,
 * and replaces the channel after a delay when told to, until it is closed.
 */
import type { ReceiverVideoConstraints, SourceVideoType } from '../../../contract/bridgeChannel';
import type { VantroConference } from '../../VantroConference';
import { VantroTrackError } from '../../VantroTrackError';
import type { CaptureConstraints, CaptureError } from '../../VantroTrackError';
import { VantroTrackErrors } from '../../errors';
import { RTCEvents } from '../../events';
import { MediaType, VideoType } from '../../mediaTypes';
import { ListenerBase } from '../util/ListenerBase';
import { BridgeChannel } from './BridgeChannel';
import { screenObtainer } from './ScreenObtainer';
import type { ScreenCapture, ScreenCaptureOptions } from './ScreenObtainer';
import type { TracedPeerConnection } from './TracedPeerConnection';
import { VantroLocalTrack } from './VantroLocalTrack';
import type { LocalTrackDescription } from './VantroLocalTrack';
import { releaseStream } from './releaseStream';
import { RESOLUTIONS } from './videoQuality';

/**
 * A key of RESOLUTIONS, used when no resolution is asked for or the one asked for isn't listed.
 */
const DEFAULT_RESOLUTION = 720;
const MAX_FRAME_RATE = 30;
const REOPEN_DELAY_MS = 3_000;

export interface CaptureOptions extends ScreenCaptureOptions {
  devices?: string[];
  cameraDeviceId?: string;
  micDeviceId?: string;
  /**
   * Counts only when no cameraDeviceId is given.
   */
  facingMode?: string;
}

type Listener = Parameters<ListenerBase['on']>[1];

/**
 * Carries the events that concern no single conference, such as device changes; each instance has
 * an emitter of its own.
 */
const library = new ListenerBase();
/**
 * Shared by all conferences, so ids are unique among all tracks created here; the first is 1.
 */
let lastTrackId = 0;
let audioOutputDevice = 'default';
let followsDevices = false;

/** The media layer: local tracks and the bridge channel of one conference, and the devices. */
export class RTCService extends ListenerBase {
  /**
   * Changed in place and never replaced, so whoever holds the array sees tracks come and go.
   */
  readonly localTracks: VantroLocalTrack[] = [];
  private channel: BridgeChannel | undefined;
  private reopenTimer: ReturnType<typeof setTimeout> | undefined;
  private forwardedSources: string[] = [];

  constructor(
    readonly conference: VantroConference,
    readonly options: unknown = {},
  ) {
    super();
    // The service listens to its own emitter, so the list is only as fresh as the last event.
    // destroy removes this listener with the others.
    this.on(RTCEvents.FORWARDED_SOURCES_CHANGED, (sources: string[]) => {
      this.forwardedSources = sources;
    });
  }

  // For the whole library

  static init(options: ScreenCaptureOptions = {}): void {
    screenObtainer.init(options);
    // Options are taken over at each call, but the device listener is added once; a second one
    // would announce each change twice. Where the device list is unavailable the flag stays false,
    // and a later call tries again.
    if (followsDevices || !RTCService.isDeviceListAvailable()) return;
    followsDevices = true;
    // The phone's engine doesn't tell.
    navigator.mediaDevices.addEventListener?.('devicechange', () =>
      RTCService.enumerateDevices(devices =>
        library.eventEmitter.emit(RTCEvents.DEVICE_LIST_CHANGED, devices),
      ),
    );
  }

  static addListener(event: string, listener: Listener): () => void {
    return library.addListener(event, listener);
  }

  static removeListener(event: string, listener: Listener): void {
    library.removeListener(event, listener);
  }

  static isWebRtcSupported(): boolean {
    return typeof RTCPeerConnection !== 'undefined';
  }

  static isDesktopSharingEnabled(): boolean {
    return screenObtainer.isSupported();
  }

  /** One track a device type. All or none: what was opened is closed when another one fails. */
  static async obtainAudioAndVideoPermissions(
    options: CaptureOptions = {},
  ): Promise<VantroLocalTrack[]> {
    const { devices = [] } = options;
    // The screen comes first and outside the try: if it is refused, no microphone or camera has
    // been opened yet and there is nothing to close.
    const desktop = devices.includes('desktop') ? await captureScreen(options) : undefined;
    try {
      const descriptions = await captureDevices(options);
      if (desktop) descriptions.push(describeScreen(desktop));
      return RTCService.createLocalTracks(descriptions);
    } catch (error) {
      // captureDevices hands over nothing when it fails, so only the screen is left to stop.
      for (const track of desktop?.stream.getTracks() ?? []) track.stop();
      throw error;
    }
  }

  static createLocalTracks(descriptions: LocalTrackDescription[]): VantroLocalTrack[] {
    return descriptions.map(description => new VantroLocalTrack(++lastTrackId, description));
  }

  static enumerateDevices(callback: (devices: MediaDeviceInfo[]) => void): void {
    // Call only where isDeviceListAvailable holds, since a missing mediaDevices throws here. A
    // failed request looks like an empty list to the callback.
    navigator.mediaDevices.enumerateDevices().then(callback, () => callback([]));
  }

  static isDeviceListAvailable(): boolean {
    return typeof globalThis.navigator?.mediaDevices?.enumerateDevices === 'function';
  }

  /** On a phone the system decides where sound comes out, not the media engine. */
  static isDeviceChangeAvailable(kind?: string): boolean {
    // Any kind but 'output', or none, asks only whether devices can be listed.
    return kind === 'output'
      ? !!RTCService.getFeatureDetectionAudioEl()
      : RTCService.isDeviceListAvailable();
  }

  static getAudioOutputDevice(): string {
    return audioOutputDevice;
  }

  static async setAudioOutputDevice(deviceId: string): Promise<void> {
    const element = RTCService.getFeatureDetectionAudioEl();
    if (!element) throw new Error('The audio output can’t be chosen here');
    // The element is fresh and plays nothing; it serves to try the id. If the engine rejects it,
    // the line throws, and the old device stays remembered with no event sent.
    await element.setSinkId(deviceId);
    audioOutputDevice = deviceId;
    library.eventEmitter.emit(RTCEvents.AUDIO_OUTPUT_DEVICE_CHANGED, deviceId);
  }

  /** An audio element of an engine that can play where it is told to. */
  static getFeatureDetectionAudioEl(): HTMLAudioElement | undefined {
    // Without a DOM there is no such class, and document mustn't be touched.
    const element =
      typeof HTMLAudioElement === 'undefined' ? undefined : document.createElement('audio');
    return element && 'setSinkId' in element ? element : undefined;
  }

  // For one conference

  addLocalTrack(track: VantroLocalTrack): void {
    if (!this.localTracks.includes(track)) this.localTracks.push(track);
  }

  removeLocalTrack(track: VantroLocalTrack): void {
    const index = this.localTracks.indexOf(track);
    // An unknown track must be ignored: splice with -1 would take out the last track instead.
    if (index >= 0) this.localTracks.splice(index, 1);
  }

  /** In the order in which they were added. */
  getLocalTracks(mediaType?: string): VantroLocalTrack[] {
    // Gives a new array each time, so a caller may change it without touching the conference's
    // tracks.
    return this.localTracks.filter(track => !mediaType || track.getType() === mediaType);
  }

  getLocalAudioTrack(): VantroLocalTrack | undefined {
    return this.getLocalTracks(MediaType.AUDIO)[0];
  }

  getLocalVideoTrack(): VantroLocalTrack | undefined {
    return this.getLocalVideoTracks()[0];
  }

  getLocalVideoTracks(): VantroLocalTrack[] {
    return this.getLocalTracks(MediaType.VIDEO);
  }

  /** The names of the video sources that the bridge sends us at the moment. */
  getForwardedSources(): string[] {
    return this.forwardedSources;
  }

  setDesktopSharingFrameRate(maxFramesPerSecond: number): void {
    // The obtainer is shared, so this holds for every conference, not just this one.
    screenObtainer.setDesktopSharingFrameRate(maxFramesPerSecond);
  }

  /** Open until we close it: without the channel nobody can choose whom he sees. */
  initializeBridgeChannel(peerconnection: TracedPeerConnection | null, url: string | null): void {
    // Cancels a pending reopening and closes the old channel, so at most one is held at a time.
    this.closeBridgeChannel();
    this.channel = new BridgeChannel(this, peerconnection, url, () => {
      // Runs when the channel calls back. The delay keeps an unreachable bridge from being tried
      // in a tight loop, and each new channel gets the same callback, so attempts go on until
      // closeBridgeChannel.
      this.reopenTimer = setTimeout(() => {
        // A closed peer connection ends the attempts. Without a peer connection the test is never
        // true, and they continue.
        if (peerconnection?.getConnectionState() === 'closed') return;
        this.initializeBridgeChannel(peerconnection, url);
      }, REOPEN_DELAY_MS);
    });
  }

  closeBridgeChannel(): void {
    // Otherwise a reopening already scheduled would bring the channel back after it was closed.
    clearTimeout(this.reopenTimer);
    this.channel?.close();
    this.channel = undefined;
    // Reset without an event: listeners for forwarded sources aren't told.
    this.forwardedSources = [];
  }

  /** To one endpoint, or to all with an empty id. */
  sendChannelMessage(to: string, payload: unknown): void {
    this.openChannel().sendMessage(to, payload);
  }

  sendEndpointStatsMessage(stats: Record<string, unknown>): void {
    this.openChannel().sendEndpointStatsMessage(stats);
  }

  /** Told again when the channel opens, so there is no harm in being early. */
  sendSourceVideoType(sourceName: string, videoType: SourceVideoType): void {
    // Skipped silently while the channel isn't open, whereas the other messages throw when there
    // is no channel.
    if (this.isBridgeChannelOpen()) this.channel!.sendSourceVideoType(sourceName, videoType);
  }

  sendReceiverConstraints(constraints: ReceiverVideoConstraints): void {
    this.openChannel().sendReceiverConstraints(constraints);
  }

  isBridgeChannelOpen(): boolean {
    return !!this.channel?.isOpen();
  }

  /** The bridge session has ended, and with it the way to the bridge. */
  onCallEnded(): void {
    this.closeBridgeChannel();
  }

  destroy(): void {
    // Also cancels a pending reopening. The tracks are only forgotten below, not stopped; whoever
    // owns them must see to that.
    this.closeBridgeChannel();
    this.localTracks.length = 0;
    this.eventEmitter.removeAllListeners();
  }

  private openChannel(): BridgeChannel {
    // Checks that a channel exists, not that it is open yet; isBridgeChannelOpen tells the
    // difference.
    if (!this.channel) throw new Error('There is no bridge channel');
    return this.channel;
  }
}

function captureScreen(options: CaptureOptions): Promise<ScreenCapture> {
  return new Promise((resolve, reject) => {
    // The method is absent where the screen can't be captured, and that becomes an ordinary
    // rejection for the caller.
    if (screenObtainer.obtainStream) screenObtainer.obtainStream(resolve, reject, options);
    else reject(new VantroTrackError(VantroTrackErrors.SCREENSHARING_NOT_SUPPORTED_ERROR));
  });
}

/** What the screen sounds like isn't shared: it would be taken for the microphone. */
function describeScreen({ stream, sourceId, sourceType }: ScreenCapture): LocalTrackDescription {
  for (const track of stream.getAudioTracks()) {
    track.stop();
    stream.removeTrack(track);
  }
  return {
    stream,
    track: stream.getVideoTracks()[0]!,
    mediaType: MediaType.VIDEO,
    videoType: VideoType.DESKTOP,
    deviceId: sourceId,
    sourceType,
  };
}

async function captureDevices(options: CaptureOptions): Promise<LocalTrackDescription[]> {
  const { devices = [] } = options;
  const constraints: MediaStreamConstraints = {
    audio: devices.includes('audio') && microphoneConstraints(options),
    video: devices.includes('video') && cameraConstraints(options),
  };
  // The engine rejects a request for neither kind, and a call for the screen alone gets here with
  // both false.
  if (!constraints.audio && !constraints.video) return [];
  // One request for both kinds, so they are granted or refused together.
  const stream = await capture(constraints, devices);
  // Not every engine can be asked for permissions.
  const granted = Object.fromEntries(stream.getTracks().map(({ kind }) => [kind, true]));
  // Names only the kinds just obtained: a microphone alone gives audio true and no word on video.
  library.eventEmitter.emit(RTCEvents.PERMISSIONS_CHANGED, granted);
  const descriptions = stream.getTracks().map((track): LocalTrackDescription => {
    // Each track has a stream of its own, which is what is drawn and what is muted.
    const shared = {
      stream: new MediaStream([track]),
      track,
      deviceId: track.getSettings().deviceId,
    };
    if (track.kind !== 'video') return { ...shared, mediaType: MediaType.AUDIO };
    return {
      ...shared,
      mediaType: MediaType.VIDEO,
      videoType: VideoType.CAMERA,
      // With a facing mode the camera is asked for afresh at the default resolution and without
      // the earlier device id; otherwise the first constraints are used again. The caller gets a
      // bare track and has to put it into a stream.
      captureAgain: async facingMode => {
        const video = facingMode ? cameraConstraints({ facingMode }) : constraints.video;
        return (await capture({ video }, ['video'])).getVideoTracks()[0]!;
      },
    };
  });
  // Comes last: by now each track has its own stream, and no description refers to the common one.
  releaseStream(stream);
  return descriptions;
}

async function capture(constraints: MediaStreamConstraints, devices: string[]) {
  try {
    // The await matters: without it a rejection would pass by the catch and reach the caller
    // unwrapped.
    return await navigator.mediaDevices.getUserMedia(constraints);
  } catch (error) {
    throw new VantroTrackError(error as CaptureError, constraints as CaptureConstraints, devices);
  }
}

/**
 * A chosen microphone is demanded exactly, so capture fails when it is gone instead of quietly
 * taking another. Without an id the engine picks.
 */
function microphoneConstraints({ micDeviceId }: CaptureOptions): MediaTrackConstraints {
  return {
    autoGainControl: true,
    echoCancellation: true,
    noiseSuppression: true,
    ...(micDeviceId && { deviceId: { exact: micDeviceId } }),
  };
}

function cameraConstraints(options: CaptureOptions): MediaTrackConstraints {
  const { width, height } =
    RESOLUTIONS[options.resolution ?? DEFAULT_RESOLUTION] ?? RESOLUTIONS[DEFAULT_RESOLUTION]!;
  // The size is a wish that the camera meets as nearly as it can, while the frame rate is a
  // ceiling. A device id is binding and replaces the facing mode, which is only a preference and
  // falls back to the camera facing the user.
  return {
    width: { ideal: width },
    height: { ideal: height },
    frameRate: { max: MAX_FRAME_RATE },
    ...(options.cameraDeviceId
      ? { deviceId: { exact: options.cameraDeviceId } }
      : { facingMode: options.facingMode ?? 'user' }),
  };
}
