import type { CodecMimeType, MediaType, VideoType } from '../../mediaTypes';
import { ListenerBase } from '../util/ListenerBase';

export interface PeerMediaInfo {
  muted: boolean;
  videoType?: VideoType;
  /** The video codecs that the participant can receive, the best first. */
  codecList?: CodecMimeType[] | string[];
  codecType?: string;
}

export interface SourceInfo {
  muted: boolean;
  videoType?: VideoType;
}

/** Who sends which source, and in what state it is. Its events are `SignalingEvents`. */
export abstract class SignalingLayer extends ListenerBase {
  getPeerMediaInfo(
    _owner: string,
    _mediaType: MediaType,
    _sourceName?: string,
  ): PeerMediaInfo | undefined {
    throw new Error('not implemented');
  }

  getPeerSourceInfo(_owner: string, _sourceName: string): SourceInfo | undefined {
    throw new Error('not implemented');
  }

  getSSRCOwner(_ssrc: number): string | undefined {
    throw new Error('not implemented');
  }

  getTrackSourceName(_ssrc: number): string | undefined {
    throw new Error('not implemented');
  }

  removeSSRCOwners(_ssrcs?: number[]): void {}

  setSSRCOwner(_ssrc: number, _endpointId: string, _sourceName: string): void {}

  /** Answers whether the local presence changed. */
  setTrackMuteStatus(_sourceName: string, _muted: boolean): boolean {
    return false;
  }

  /** Answers whether the local presence changed. */
  setTrackVideoType(_sourceName: string, _videoType: VideoType): boolean {
    return false;
  }

  updateSsrcOwnersOnLeave(_endpointId: string): void {}
}
