export const SignalingEvents = {
  /** Endpoint id, media type, muted; only of those who announce nothing per source. */
  PEER_MUTED_CHANGED: 'signaling.peerMuted',
  /** Endpoint id, video type; likewise. */
  PEER_VIDEO_TYPE_CHANGED: 'signaling.peerVideoType',
  /** Source name, muted. */
  SOURCE_MUTED_CHANGED: 'signaling.sourceMuted',
  /** Source name, endpoint id, muted, video type. */
  SOURCE_UPDATED: 'signaling.sourceUpdated',
  /** Source name, video type. */
  SOURCE_VIDEO_TYPE_CHANGED: 'signaling.sourceVideoType',
} as const;

export const {
  PEER_MUTED_CHANGED,
  PEER_VIDEO_TYPE_CHANGED,
  SOURCE_MUTED_CHANGED,
  SOURCE_UPDATED,
  SOURCE_VIDEO_TYPE_CHANGED,
} = SignalingEvents;
