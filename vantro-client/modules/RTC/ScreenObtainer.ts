/*
 * Captures the screen in the way the engine offers and hands the stream, with an id for its
 * source, to a callback. Browsers and phones go through getDisplayMedia; Electron tries that first
 * and changes to the shell's own picker, followed by getUserMedia, once display capture has proved
 * unsupported. The way is chosen during construction, while the options arrive later through init
 * and are read at the time of a capture. Options given with a single capture take precedence for
 * the settings that its path reads from them.
 */
import { VantroTrackError } from '../../VantroTrackError';
import { VantroTrackErrors } from '../../errors';
import { browser } from '../util/EngineCapabilities';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/RTC/ScreenObtainer');

/** Frames per second, at least and unless something else is asked for. */
export const SS_DEFAULT_FRAME_RATE = 5;

/** https://webidl.spec.whatwg.org/#notsupportederror */
const NOT_SUPPORTED_CODE = 9;

/**
 * Serves for frame rates as well as for pixels; either end may be missing.
 */
interface Range {
  min?: number;
  max?: number;
}

/**
 * These reach the engine through buildRequest, which fills in defaults and leaves out what the
 * engine is too old for.
 */
export interface ScreenShareSettings {
  desktopPreferCurrentTab?: boolean;
  desktopSystemAudio?: 'include' | 'exclude';
  desktopSurfaceSwitching?: 'include' | 'exclude';
  /**
   * Has no default: when it is missing or empty, the request doesn't mention a surface.
   */
  desktopDisplaySurface?: string;
  desktopSelfBrowserSurface?: 'include' | 'exclude';
}

/**
 * The frame rate, resolution, share settings and sources may also come with a single capture.
 * Audio quality, sharing resolution, extra video constraints and the testing flag are read from
 * the stored options alone.
 */
export interface ScreenCaptureOptions {
  audioQuality?: { stereo?: boolean };
  desktopSharingFrameRate?: Range;
  desktopSharingResolution?: { width?: Range; height?: Range };
  desktopSharingSources?: string[];
  /** Spelt as the callers spell it. */
  desktopSharingVideoContraints?: Record<string, unknown>;
  /**
   * A height in pixels, used just in test mode on Chromium engines.
   */
  resolution?: number;
  screenShareSettings?: ScreenShareSettings;
  testing?: { testMode?: boolean };
}

export interface ScreenCapture {
  stream: MediaStream;
  /**
   * From getDisplayMedia in a browser it is the video track's device id, or the stream's id if
   * there is none; on the phone it is the stream's id; from the picker it is the id that was
   * picked.
   */
  sourceId: string;
  /** What was picked, as "screen"; where a picker of our own told us. */
  sourceType?: string;
}

type OnCapture = (capture: ScreenCapture) => void;
type OnFailure = (error: unknown) => void;
/**
 * Returns nothing: the outcome arrives later through one of the two callbacks.
 */
type ObtainStream = (
  onSuccess: OnCapture,
  onFailure: OnFailure,
  options?: ScreenCaptureOptions,
) => void;

/**
 * What the desktop shell puts on the global object. A call of onPicked without a source id means
 * that nothing was chosen.
 */
interface DesktopPicker {
  openDesktopPicker(
    options: { desktopSharingSources: string[] },
    onPicked: (sourceId?: string, sourceType?: string, wantsAudio?: boolean) => void,
    onFailure: (error: unknown) => void,
  ): void;
}

/**
 * Open to further keys, because buildRequest adds some at the top level, depending on the engine.
 */
interface CaptureRequest extends Record<string, unknown> {
  video: Record<string, unknown>;
  audio: boolean | Record<string, unknown>;
}

/** The one source of screen-capture streams. How it captures is decided once: by the engine. */
export class ScreenObtainer {
  options: ScreenCaptureOptions = {};
  /**
   * Undefined where the engine can't capture, which is what isSupported reports. The functions
   * stored here look at the options and at skipDisplayMedia when they are called, not now.
   */
  readonly obtainStream: ObtainStream | undefined = this.chooseCapture();
  /** Whether the desktop shell has shown that it can only capture through its own picker. */
  private skipDisplayMedia = false;

  /**
   * Replaces the options as a whole, so a frame rate set before is gone unless it is among the new
   * ones. The object is kept, not copied: setDesktopSharingFrameRate writes into the caller's own.
   */
  init(options: ScreenCaptureOptions = {}): void {
    this.options = options;
    if (!this.obtainStream) logger.warn('Desktop sharing not supported');
  }

  isSupported(): boolean {
    return !!this.obtainStream;
  }

  /** For captures to come; one that runs keeps its rate. */
  setDesktopSharingFrameRate(max: number): void {
    logger.info(`Setting the desktop capture rate to ${max}`);
    // A rate of 30 is stored as { min: 5, max: 30 }.
    this.options.desktopSharingFrameRate = { min: SS_DEFAULT_FRAME_RATE, max };
  }

  /** Tells the encoder whether movement matters more than text. */
  setContentHint(stream: MediaStream): void {
    // Looks at the first video track alone; a stream without one ends in the warning below.
    const [track] = stream.getVideoTracks();
    if (track && 'contentHint' in track) {
      track.contentHint = isHighFrameRate(this.options.desktopSharingFrameRate)
        ? 'motion'
        : 'detail';
    } else {
      logger.warn('MediaStreamTrack contentHint attribute not supported');
    }
  }

  /**
   * Electron is asked about first, so that it gets the path with the fallback even if it supports
   * getDisplayMedia. On the phone the options of a capture are dropped, as its request is fixed.
   */
  private chooseCapture(): ObtainStream | undefined {
    if (browser.isElectron()) return (...args) => this.obtainScreenOnElectron(...args);
    if (browser.supportsGetDisplayMedia()) {
      return browser.isNativeMobileApp()
        ? (onSuccess, onFailure) => this.obtainScreenFromGetDisplayMediaMobile(onSuccess, onFailure)
        : (...args) => this.obtainScreenFromGetDisplayMedia(...args);
    }
    logger.warn(`Screen sharing not supported on ${browser.getName()}`);
    return undefined;
  }

  private obtainScreenFromGetDisplayMediaMobile(onSuccess: OnCapture, onFailure: OnFailure): void {
    logger.info('Using getDisplayMedia for screen sharing');
    // The failure handler is the second argument of then, so an exception thrown by onSuccess
    // isn't reported as a refusal.
    navigator.mediaDevices.getDisplayMedia({ video: true }).then(
      stream => {
        this.setContentHint(stream);
        onSuccess({ stream, sourceId: stream.id });
      },
      () => onFailure(new VantroTrackError(VantroTrackErrors.SCREENSHARING_USER_CANCELED)),
    );
  }

  private obtainScreenFromGetDisplayMedia(
    onSuccess: OnCapture,
    onFailure: OnFailure,
    options: ScreenCaptureOptions = {},
  ): void {
    // Options of this capture win over the stored ones as whole values: share settings given here
    // aren't merged with those from init.
    const frameRate = options.desktopSharingFrameRate ?? this.options.desktopSharingFrameRate;
    const resolution = options.resolution ?? this.options.resolution;
    const settings = options.screenShareSettings ?? this.options.screenShareSettings;
    const request = this.buildRequest(frameRate, settings);
    // Where it began, the operation stood on the navigator itself.
    const owner = (
      'getDisplayMedia' in navigator ? navigator : navigator.mediaDevices
    ) as MediaDevices;
    logger.info('Using getDisplayMedia for screen sharing', request);

    owner.getDisplayMedia(request as DisplayMediaStreamOptions).then(
      stream => {
        this.setContentHint(stream);
        const [track] = stream.getVideoTracks();
        // The constraints are applied in the background; onSuccess doesn't wait for them, and
        // their failure doesn't fail the capture.
        if (track && browser.isChromiumBased()) {
          this.limitFrameRate(track, request, frameRate, resolution);
        }
        onSuccess({ stream, sourceId: track?.getSettings().deviceId ?? stream.id });
      },
      (error: Partial<DOMException>) => {
        // The fields are picked by hand because a DOMException keeps them on its prototype, where
        // JSON.stringify wouldn't find them.
        const { code, name, message, stack } = error;
        const details = JSON.stringify({ code, name, message, stack });
        logger.warn('getDisplayMedia error', request, details);
        onFailure(new VantroTrackError(codeOfFailure(error)));
      },
    );
  }

  private buildRequest(
    frameRate: Range | undefined,
    settings: ScreenShareSettings = {},
  ): CaptureRequest {
    const request: CaptureRequest = { video: {}, audio: this.audioConstraints(), cursor: 'always' };
    const { video } = request;
    if (typeof frameRate === 'object') {
      // The minimum is dropped here and added again by limitFrameRate: { min: 5, max: 30 } is
      // requested as { max: 30 }.
      const { min: _, ...withoutMinimum } = frameRate;
      video.frameRate = withoutMinimum;
    }
    const surface = settings.desktopDisplaySurface;
    if (browser.isChromiumBased()) {
      // Keys for which the engine isn't reported as new enough are left out altogether, not sent
      // with a default.
      const isNewerThan = (version: number) => browser.isEngineVersionGreaterThan(version);
      if (isNewerThan(93)) request.preferCurrentTab = settings.desktopPreferCurrentTab ?? false;
      if (isNewerThan(104)) request.systemAudio = settings.desktopSystemAudio ?? 'include';
      if (isNewerThan(106)) {
        request.surfaceSwitching = settings.desktopSurfaceSwitching ?? 'include';
        if (surface) video.displaySurface = surface;
      }
      if (isNewerThan(111)) {
        request.selfBrowserSurface = settings.desktopSelfBrowserSurface ?? 'exclude';
      }
      // Trades size for movement: at 30 frames per second 1920x1080 is asked for, at 5 or with no
      // rate given 3840x2160.
      const isFast = isHighFrameRate(frameRate);
      video.width = isFast ? 1920 : 3840;
      video.height = isFast ? 1080 : 2160;
    } else if (browser.isSafari() && surface) {
      video.displaySurface = surface;
    }
    // Comes last so that configured constraints replace the values chosen above. When there are
    // none, Object.assign ignores the undefined.
    Object.assign(video, this.options.desktopSharingVideoContraints);
    return request;
  }

  /** A request may not ask for a least frame rate, a running track may. */
  private limitFrameRate(
    track: MediaStreamTrack,
    { video }: CaptureRequest,
    frameRate: Range | undefined,
    resolution: number | undefined,
  ): void {
    const min = SS_DEFAULT_FRAME_RATE;
    // The requested video constraints are repeated because applyConstraints replaces the earlier
    // set instead of adding to it. A maximum that is missing, zero or negative becomes 5, which
    // pins the rate to 5.
    const constraints: Record<string, unknown> = {
      ...video,
      frameRate: { min, max: frameRate?.max && frameRate.max > 0 ? frameRate.max : min },
    };
    // Widths are rounded down to 16:9: a resolution of 720 gives 1280x720, one of 480 gives
    // 853x480.
    if (this.options.testing?.testMode && resolution) {
      constraints.height = resolution;
      constraints.width = Math.floor((resolution * 16) / 9);
    }
    const warn = (error: unknown) =>
      logger.warn(
        `Min fps=${min} constraint could not be applied on the desktop track,`,
        (error as Error).message,
      );
    // Covers both ways to fail, an exception at once and a rejected promise. Either ends in a
    // warning, and the track goes on as it is.
    try {
      track.applyConstraints(constraints as MediaTrackConstraints).catch(warn);
    } catch (error) {
      warn(error);
    }
  }

  private obtainScreenOnElectron(
    onSuccess: OnCapture,
    onFailure: OnFailure,
    options: ScreenCaptureOptions = {},
  ): void {
    // Nothing resets the flag, so after one unsupported attempt later captures go straight to the
    // picker.
    if (this.skipDisplayMedia) {
      this.obtainScreenFromPicker(onSuccess, onFailure, options);
      return;
    }
    this.obtainScreenFromGetDisplayMedia(onSuccess, error => {
      if ((error as Error).name === VantroTrackErrors.SCREENSHARING_NOT_SUPPORTED_ERROR) {
        // Has to be set before the method calls itself, or it would try display capture again
        // without end.
        this.skipDisplayMedia = true;
        this.obtainScreenOnElectron(onSuccess, onFailure);
      } else {
        // A refusal by the user ends here too: whoever closed the engine's dialog isn't shown a
        // second one.
        onFailure(error);
      }
    });
  }

  private obtainScreenFromPicker(
    onSuccess: OnCapture,
    onFailure: OnFailure,
    options: ScreenCaptureOptions,
  ): void {
    // Looked up at every capture, so the shell may install its picker after this object was built.
    const { VantroMeetScreenObtainer: picker } = globalThis as {
      VantroMeetScreenObtainer?: Partial<DesktopPicker>;
    };
    if (!picker?.openDesktopPicker) {
      onFailure(new VantroTrackError(VantroTrackErrors.ELECTRON_DESKTOP_PICKER_NOT_FOUND));
      return;
    }
    // Without a choice from the capture or the stored options, both screens and windows are
    // offered.
    const desktopSharingSources = options.desktopSharingSources ??
      this.options.desktopSharingSources ?? ['screen', 'window'];
    picker.openDesktopPicker(
      { desktopSharingSources },
      (sourceId, sourceType, wantsAudio = false) => {
        if (!sourceId) {
          onFailure(new VantroTrackError(VantroTrackErrors.SCREENSHARING_USER_CANCELED));
          return;
        }
        const constraints = this.pickedConstraints(sourceId, sourceType, wantsAudio);
        // A rejection of getUserMedia is passed on as it is, not turned into a VantroTrackError.
        navigator.mediaDevices.getUserMedia(constraints as MediaStreamConstraints).then(stream => {
          this.setContentHint(stream);
          onSuccess({ stream, sourceId, sourceType });
        }, onFailure);
      },
      error =>
        onFailure(
          new VantroTrackError(
            VantroTrackErrors.ELECTRON_DESKTOP_PICKER_ERROR,
            error as ConstructorParameters<typeof VantroTrackError>[1],
          ),
        ),
    );
  }

  /**
   * Builds constraints in Chromium's older form with "mandatory" and "optional". Without settings
   * the rate is 5 at least and at most, the size is bounded above by the screen, and the lower
   * bounds stay undefined.
   */
  private pickedConstraints(sourceId: string, sourceType: string | undefined, audio: boolean) {
    const { desktopSharingFrameRate: rate, desktopSharingResolution: size } = this.options;
    // The value true means that no stereo was asked for. Then "optional" is left out, since
    // spreading false adds nothing; "mandatory" is added for whole screens only.
    const stereo = this.audioConstraints();
    return {
      audio: audio && {
        ...(stereo !== true && { optional: stereo }),
        ...(sourceType === 'screen' && { mandatory: { chromeMediaSource: 'desktop' } }),
      },
      video: {
        mandatory: {
          chromeMediaSource: 'desktop',
          chromeMediaSourceId: sourceId,
          minFrameRate: rate?.min ?? SS_DEFAULT_FRAME_RATE,
          maxFrameRate: rate?.max ?? SS_DEFAULT_FRAME_RATE,
          minWidth: size?.width?.min,
          minHeight: size?.height?.min,
          maxWidth: size?.width?.max ?? window.screen.width,
          maxHeight: size?.height?.max ?? window.screen.height,
        },
      },
    };
  }

  /**
   * Gives true for plain audio. Stereo needs two channels and turns the engine's voice processing
   * off.
   */
  private audioConstraints(): true | Record<string, unknown> {
    return this.options.audioQuality?.stereo
      ? {
          autoGainControl: false,
          channelCount: 2,
          echoCancellation: false,
          noiseSuppression: false,
        }
      : true;
  }
}

/**
 * Built when the module loads, so the engine is questioned at that moment; the options follow
 * through init.
 */
export const screenObtainer = new ScreenObtainer();

/**
 * The comparison is strict: 5 isn't high, 6 is, and a missing maximum counts as 0. Picture size
 * and content hint both depend on it.
 */
function isHighFrameRate(frameRate: Range | undefined): boolean {
  return (frameRate?.max ?? 0) > SS_DEFAULT_FRAME_RATE;
}

/**
 * The code is checked before the message, and whatever matches nothing, even an empty error,
 * counts as cancelled by the user. The result for code 9 is what makes Electron change to its
 * picker.
 */
function codeOfFailure({ code, message }: Partial<DOMException>): string {
  if (code === NOT_SUPPORTED_CODE) return VantroTrackErrors.SCREENSHARING_NOT_SUPPORTED_ERROR;
  if (message?.includes('denied by system')) return VantroTrackErrors.PERMISSION_DENIED;
  if (message === 'NotReadableError') return VantroTrackErrors.SCREENSHARING_GENERIC_ERROR;
  return VantroTrackErrors.SCREENSHARING_USER_CANCELED;
}
