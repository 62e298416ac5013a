import type { LocalTrackDeviceType, MeldoRtkLocalTrack } from '../../shared/rtk';

/** Microphone and camera, which are muted; a shared screen is there or not. */
export type MutableMediaType = MeldoRtkLocalTrack['mediaType'];

export type MuteState = 'muted' | 'unmuted';

/** What keeps the camera off, whatever the user prefers. */
export type ForcedVideoMuteReason = 'audioOnly' | 'background' | 'onTheGo' | 'qrScanner';

/** Who asks for a mute or an unmute. Only the user's own word is kept until the next meeting. */
export type MediaMuteSource =
  'user' | 'joinWithoutMedia' | 'audioOnly' | 'onTheGo' | 'appState' | 'qrScanner';

export function getLocalTrackDeviceType({
  mediaType,
  videoType,
}: Pick<MeldoRtkLocalTrack, 'mediaType' | 'videoType'>): LocalTrackDeviceType {
  if (mediaType === 'audio') return 'audio';
  return videoType === 'desktop' ? 'desktop' : 'video';
}
