import type { MediaType, VideoType } from '../../mediaTypes';

/** A microphone, camera or shared screen as it travels in RTP and in signalling. */
export interface MediaSource {
  name: string;
  /** Endpoint id. */
  owner: string;
  mediaType: Exclude<MediaType, 'application'>;
  videoType?: VideoType;
  /** The media's own first, then its retransmissions. */
  ssrcs: number[];
  /** https://www.rfc-editor.org/rfc/rfc5576#section-4.2 */
  ssrcGroups: { semantics: string; ssrcs: number[] }[];
}
