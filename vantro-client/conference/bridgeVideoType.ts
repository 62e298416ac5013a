/*
 * Tells the bridge the kind of video a local track carries, worked out anew from its mute state,
 * its type and the conference's screen sharing frame rate.
 */
import type { VantroConference } from '../VantroConference';
import { BridgeVideoType } from '../mediaTypes';
import { SS_DEFAULT_FRAME_RATE } from '../modules/RTC/ScreenObtainer';
import type { VantroLocalTrack } from '../modules/RTC/VantroLocalTrack';

/** The bridge forwards a source by what it shows, and a muted one not at all. */
export function sendBridgeVideoType(conference: VantroConference, track: VantroLocalTrack): void {
  conference.rtc.sendSourceVideoType(track.getSourceName()!, bridgeVideoType(conference, track));
}

function bridgeVideoType(conference: VantroConference, track: VantroLocalTrack): BridgeVideoType {
  // Comes first, so a muted screen is sent as `NONE` too.
  if (track.isMuted()) return BridgeVideoType.NONE;
  const videoType = track.getVideoType()!;
  // An unset rate counts as 0, and the default rate itself isn't fast yet.
  const isFast = (conference._desktopSharingFrameRate ?? 0) > SS_DEFAULT_FRAME_RATE;
  return videoType === BridgeVideoType.DESKTOP && isFast
    ? BridgeVideoType.DESKTOP_HIGH_FPS
    : videoType;
}
