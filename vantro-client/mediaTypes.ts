export const MediaType = {
  APPLICATION: 'application',
  AUDIO: 'audio',
  VIDEO: 'video',
} as const;
export type MediaType = (typeof MediaType)[keyof typeof MediaType];

/** What a video track shows. */
export const VideoType = {
  CAMERA: 'camera',
  DESKTOP: 'desktop',
  DESKTOP_HIGH_FPS: 'desktop_high_fps',
} as const;
export type VideoType = (typeof VideoType)[keyof typeof VideoType];

/** What the bridge is told about a video source; a muted one shows nothing. */
export const BridgeVideoType = { ...VideoType, NONE: 'none' } as const;
export type BridgeVideoType = (typeof BridgeVideoType)[keyof typeof BridgeVideoType];

export const CodecMimeType = {
  AV1: 'av1',
  H264: 'h264',
  OPUS: 'opus',
  RED: 'red',
  ULPFEC: 'ulpfec',
  VP8: 'vp8',
  VP9: 'vp9',
} as const;
export type CodecMimeType = (typeof CodecMimeType)[keyof typeof CodecMimeType];

export const VantroTranscriptionStatus = { ON: 'ON', OFF: 'OFF' } as const;
export type VantroTranscriptionStatus =
  (typeof VantroTranscriptionStatus)[keyof typeof VantroTranscriptionStatus];

/** Whether a remote track delivers media right now. */
export const TrackStreamingStatus = {
  ACTIVE: 'active',
  INACTIVE: 'inactive',
  INTERRUPTED: 'interrupted',
  RESTORING: 'restoring',
} as const;
export type TrackStreamingStatus = (typeof TrackStreamingStatus)[keyof typeof TrackStreamingStatus];
