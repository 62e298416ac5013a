/*
 * Tells audio, camera and shared-screen tracks apart for local and remote alike; a video track
 * needs its videoType checked too.
 */
import type { MeldoRtkLocalTrack, MeldoRtkRemoteTrack } from '../../shared/rtk';

type Track = MeldoRtkLocalTrack | MeldoRtkRemoteTrack;

export const isAudioTrack = ({ mediaType }: Track) => mediaType === 'audio';

export const isCameraTrack = ({ mediaType, videoType }: Track) =>
  mediaType === 'video' && videoType === 'camera';

export const isScreenShareTrack = ({ mediaType, videoType }: Track) =>
  mediaType === 'video' && videoType === 'desktop';
