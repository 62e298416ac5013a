/*
 * Takes snapshots of the library's tracks as plain records, whose muted and settings values don't
 * follow later changes. Both mappers rely on identify, which throws for a track without ids, and
 * on videoTypeOf, which tells cameras from screens.
 */
import type { VantroLocalTrack, VantroRemoteTrack } from '../../../vantro-client';
import { mediaEngine } from '../platform';
import type { LocalTrackDeviceType, MeldoRtkLocalTrack, MeldoRtkRemoteTrack } from './records';

type LibraryTrack = VantroLocalTrack | VantroRemoteTrack;

export function mapToMeldoRtkLocalTrack(track: VantroLocalTrack): MeldoRtkLocalTrack {
  const videoType = videoTypeOf(track);
  // Audio, or a video track with no underlying track, has no settings; captureSettings is then
  // null.
  const settings = track.isVideoTrack() ? track.getTrack()?.getSettings() : undefined;
  // The facing mode is asked of cameras alone; || turns the false of other tracks, or an empty
  // answer, into null.
  return {
    ...identify(track, 'mapToMeldoRtkLocalTrack: VantroLocalTrack has no trackId or streamId'),
    mediaType: track.getType(),
    videoType,
    muted: track.isMuted(),
    facingMode: (videoType === 'camera' && track.getCameraFacingMode()) || null,
    isReceivingData: track.isReceivingData(),
    captureSettings: settings
      ? { width: settings.width, height: settings.height, frameRate: settings.frameRate }
      : null,
  };
}

export function mapToMeldoRtkRemoteTrack(track: VantroRemoteTrack): MeldoRtkRemoteTrack {
  return {
    ...identify(track, 'mapToMeldoRtkRemoteTrack: VantroRemoteTrack has no trackId or streamId'),
    participantId: track.getParticipantId() ?? '',
    mediaType: track.getType(),
    videoType: videoTypeOf(track),
    muted: track.isMuted(),
    ssrc: track.getSSRC(),
    sourceName: track.getSourceName() ?? null,
  };
}

export function getDeviceType(track: VantroLocalTrack): LocalTrackDeviceType {
  // Audio has to go first: videoTypeOf gives null for it, which would end as 'video' below.
  if (track.isAudioTrack()) return 'audio';
  return videoTypeOf(track) === 'desktop' ? 'desktop' : 'video';
}

/** The library tells fast screens from slow ones; nobody else has to. */
export function videoTypeOf(track: LibraryTrack): 'camera' | 'desktop' | null {
  if (!track.isVideoTrack()) return null;
  // The prefix covers each variant of the screen type. A video track without a type counts as a
  // camera.
  return track.getVideoType()?.startsWith('desktop') ? 'desktop' : 'camera';
}

function identify(track: LibraryTrack, complaint: string) {
  const trackId = track.getId();
  const streamId = track.getStreamId();
  // Thrown before there is a record, so whoever holds one can count on both ids being non-empty.
  if (!trackId || !streamId) throw new Error(complaint);
  return { trackId, streamId, streamURL: mediaEngine.getStreamURL(track.getStream()) };
}
