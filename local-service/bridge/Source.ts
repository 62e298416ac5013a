import type { SourceVideoType } from '../../contract/bridgeChannel';

/** A microphone, camera or shared screen, as its RTP packets show it. */
export interface Source {
  name: string;
  /** Endpoint id. */
  owner: string;
  media: 'audio' | 'video';
  /** The media's own first, then its retransmissions. */
  ssrcs: number[];
  videoType?: SourceVideoType;
}
