/*
 * Represents one track received from another participant: the media engine's track, wrapped in a
 * stream of its own, plus what its owner announces about it. Owner, mute state and video type are
 * pushed in from outside through the setters, which store the value before they emit, so a
 * listener that reads the track back sees the new state.
 */
import type { VantroConference } from '../../VantroConference';
import { VantroTrackEvents } from '../../events';
import type { VideoType } from '../../mediaTypes';
import type { MediaSource } from './MediaSource';
import { VantroTrack } from './VantroTrack';
import { releaseStream } from './releaseStream';

export class VantroRemoteTrack extends VantroTrack {
  readonly conference: VantroConference;
  readonly isP2P: boolean;
  ownerEndpointId: string | undefined;
  private readonly ssrc: number;
  private readonly stream: MediaStream;
  private readonly track: MediaStreamTrack;
  private muted: boolean;

  constructor(options: {
    conference: VantroConference;
    source: MediaSource;
    track: MediaStreamTrack;
    muted: boolean;
    isP2P: boolean;
  }) {
    const { source } = options;
    // The first SSRC stands for the whole source, so the list must not be empty. A source named
    // `cam` with SSRCs 11 and 12 gets the id `cam-11`.
    const ssrc = source.ssrcs[0]!;
    super(`${source.name}-${ssrc}`, source.mediaType, source.videoType);
    this.conference = options.conference;
    this.isP2P = options.isP2P;
    this.ownerEndpointId = source.owner;
    this.sourceName = source.name;
    this.ssrc = ssrc;
    this.track = options.track;
    this.stream = new MediaStream([options.track]);
    this.muted = options.muted;
  }

  isLocal(): boolean {
    return false;
  }

  getParticipantId(): string | undefined {
    return this.ownerEndpointId;
  }

  setOwner(endpointId: string | undefined): void {
    this.ownerEndpointId = endpointId;
    this.eventEmitter.emit(VantroTrackEvents.TRACK_OWNER_SET, endpointId);
  }

  getSSRC(): number {
    return this.ssrc;
  }

  getStream(): MediaStream {
    return this.stream;
  }

  getTrack(): MediaStreamTrack {
    return this.track;
  }

  isMuted(): boolean {
    return this.muted;
  }

  /** As its owner announces it; the media engine can't tell a muted source from a lost one. */
  setMuted(muted: boolean): void {
    // An announcement that repeats the current state raises no event.
    if (this.muted === muted) return;
    this.muted = muted;
    this.eventEmitter.emit(VantroTrackEvents.TRACK_MUTE_CHANGED);
  }

  setVideoType(videoType: VideoType): void {
    if (this.videoType === videoType) return;
    this.videoType = videoType;
    this.eventEmitter.emit(VantroTrackEvents.TRACK_VIDEOTYPE_CHANGED, videoType);
  }

  /**
   * Releases the stream but doesn't stop the engine's track. Afterwards the setters still work,
   * but no listener hears them.
   */
  dispose(): void {
    releaseStream(this.stream);
    this.eventEmitter.removeAllListeners();
  }
}
