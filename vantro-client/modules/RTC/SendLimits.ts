import { VideoType } from '../../mediaTypes';
import { getLogger } from '../util/logger';
import type { SendSection } from './MediaSections';
import type { VantroLocalTrack } from './VantroLocalTrack';
import { VIDEO_QUALITY_LEVELS } from './videoQuality';
import type { VideoQualityLevel } from './videoQuality';

const logger = getLogger('modules/RTC/SendLimits');

export interface BitrateOptions {
  /** Bits per second by codec in upper case. */
  maxBitratesVideo?: Record<string, Partial<Record<VideoQualityLevel, number>>>;
  desktopBitrate?: number;
}

const DEFAULT_BITRATES: Record<VideoQualityLevel, number> = {
  high: 1_100_000,
  standard: 400_000,
  low: 170_000,
};
const DEFAULT_DESKTOP_BITRATE = 2_000_000;

/** How large and how fine our own videos are sent. */
export class SendLimits {
  desktopFrameRate: number | undefined;
  private readonly maxHeights = new Map<string, number>();
  /** What each section's sender was last told. */
  private readonly applied = new Map<string, string>();
  private lastStep = Promise.resolve();

  constructor(
    private readonly peerconnection: RTCPeerConnection,
    private readonly options: BitrateOptions,
    private readonly getSections: () => SendSection[],
    private readonly getCodec: () => string,
  ) {
    peerconnection.addEventListener('connectionstatechange', () => void this.apply());
  }

  getTargetBitrates(): Record<VideoQualityLevel, number> {
    const ofCodec = this.options.maxBitratesVideo?.[this.getCodec().toUpperCase()];
    return { ...DEFAULT_BITRATES, ...ofCodec };
  }

  /** The largest height that anybody wants of this source; 0 when nobody does. */
  setMaxHeight(sourceName: string, maxHeight: number): Promise<void> {
    this.maxHeights.set(sourceName, maxHeight);
    return this.apply();
  }

  /** The smaller side of the picture that we mean to send. */
  expectedResolution(track: VantroLocalTrack): number {
    const captured = smallerSide(track);
    // A shared screen is read, not looked at: it keeps its size whoever looks.
    return track.videoType === VideoType.CAMERA
      ? Math.min(captured, this.maxHeightOf(track))
      : captured;
  }

  /**
   * Not before the connection stands: while it is being made, asking for a sender's parameters
   * blocks the script for a tenth of a second.
   */
  apply(): Promise<void> {
    this.lastStep = this.lastStep.then(async () => {
      if (this.peerconnection.connectionState !== 'connected') return;
      await Promise.all(
        this.getSections().map(section =>
          this.applyTo(section).catch(error =>
            // The source is sent all the same.
            logger.warn(`Section ${section.mid}: limits refused`, error),
          ),
        ),
      );
    });
    return this.lastStep;
  }

  private async applyTo({ mid, mediaType, track }: SendSection): Promise<void> {
    if (mediaType !== 'video' || !track?.getTrack()) {
      this.applied.delete(mid);
      return;
    }
    const limits = this.describe(track);
    const description = JSON.stringify(limits);
    if (this.applied.get(mid) === description) return;
    const sender = this.peerconnection.getTransceivers().find(other => other.mid === mid)?.sender;
    const parameters = sender?.getParameters();
    const encoding = parameters?.encodings?.[0];
    if (!encoding) return;
    this.applied.set(mid, description);
    Object.assign(encoding, limits);
    await sender!.setParameters(parameters!);
  }

  /** https://w3c.github.io/webrtc-pc/#dom-rtcrtpencodingparameters */
  private describe(track: VantroLocalTrack): RTCRtpEncodingParameters {
    const active = this.maxHeightOf(track) > 0;
    if (track.videoType !== VideoType.CAMERA) {
      const maxBitrate = this.options.desktopBitrate ?? DEFAULT_DESKTOP_BITRATE;
      return { active, maxBitrate, maxFramerate: this.desktopFrameRate };
    }
    const expected = this.expectedResolution(track);
    const level = VIDEO_QUALITY_LEVELS.find(({ height }) => height <= expected)?.level ?? 'low';
    return {
      active,
      maxBitrate: this.getTargetBitrates()[level],
      scaleResolutionDownBy: expected ? smallerSide(track) / expected : 1,
    };
  }

  private maxHeightOf(track: VantroLocalTrack): number {
    return this.maxHeights.get(track.getSourceName() ?? '') ?? Infinity;
  }
}

function smallerSide(track: VantroLocalTrack): number {
  const { width = 0, height = 0 } = track.getTrack()?.getSettings() ?? {};
  return Math.min(width, height);
}
