import type { VantroConference } from '../../VantroConference';
import { MediaType } from '../../mediaTypes';
import type { VideoType } from '../../mediaTypes';
import { ListenerBase } from '../util/ListenerBase';

/** What local and remote tracks have in common. Their events are `VantroTrackEvents`. */
export abstract class VantroTrack extends ListenerBase {
  abstract readonly conference: VantroConference | undefined;

  /**
   * Ours, not the media engine's: it stays the same when the camera under a track changes, and no
   * two tracks share it, though the engine uses a received track again for another participant.
   */
  readonly id: string;
  readonly mediaType: Exclude<MediaType, 'application'>;
  videoType: VideoType | undefined;
  protected sourceName: string | undefined;

  constructor(id: string, mediaType: Exclude<MediaType, 'application'>, videoType?: VideoType) {
    super();
    this.id = id;
    this.mediaType = mediaType;
    this.videoType = videoType;
  }

  abstract isLocal(): boolean;
  abstract isMuted(): boolean;
  abstract getStream(): MediaStream;
  /** The media engine's track; nothing while a muted camera is switched off. */
  abstract getTrack(): MediaStreamTrack | undefined;

  getId(): string {
    return this.id;
  }

  getStreamId(): string {
    return this.getStream().id;
  }

  getType(): Exclude<MediaType, 'application'> {
    return this.mediaType;
  }

  getVideoType(): VideoType | undefined {
    return this.videoType;
  }

  isAudioTrack(): boolean {
    return this.mediaType === MediaType.AUDIO;
  }

  isVideoTrack(): boolean {
    return this.mediaType === MediaType.VIDEO;
  }

  getSourceName(): string | undefined {
    return this.sourceName;
  }

  setSourceName(sourceName: string | undefined): void {
    this.sourceName = sourceName;
  }
}
