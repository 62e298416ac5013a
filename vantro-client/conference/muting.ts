/*
 * Follows up a change in the mute state of one of our own tracks. The conference remembers for
 * audio and video separately whether the focus muted us and on whose behalf. That record names the
 * actor in the event, and unmuting clears it. The order in `reportMuteChange` matters because of
 * this.
 */
import type { VantroConference } from '../VantroConference';
import type { VantroParticipant } from '../VantroParticipant';
import { VantroConferenceEvents } from '../events';
import { MediaType, VideoType } from '../mediaTypes';
import type { VantroLocalTrack } from '../modules/RTC/VantroLocalTrack';
import { browser } from '../modules/util/EngineCapabilities';
import { resourceOf } from '../modules/xmpp/jid';
import { sendBridgeVideoType } from './bridgeVideoType';

/** Tells the application, the bridge and, after a moderator's mute, the focus. */
export function reportMuteChange(conference: VantroConference, track: VantroLocalTrack): void {
  // Has to come first: on an unmute the next step clears the actor, and the event would then go
  // out without him.
  const actor = whoMuted(conference, track);
  if (!track.isMuted()) forgetRemoteMute(conference, track);
  if (track.isVideoTrack() && isToldToBridge(track)) sendBridgeVideoType(conference, track);
  conference.eventEmitter.emit(VantroConferenceEvents.TRACK_MUTE_CHANGED, track, actor);
}

function whoMuted(
  conference: VantroConference,
  track: VantroLocalTrack,
): VantroParticipant | undefined {
  const { mutedByFocusActor, mutedVideoByFocusActor } = conference;
  const jid = track.isAudioTrack() ? mutedByFocusActor : mutedVideoByFocusActor;
  // No jid means that nobody else muted us. Somebody who has left by now can't be found either,
  // and the event then names no actor.
  return jid ? conference.getParticipantById(resourceOf(jid)) : undefined;
}

/** The next mute is the user's own. */
function forgetRemoteMute(conference: VantroConference, track: VantroLocalTrack): void {
  const { room } = conference;
  // Unmuting the microphone leaves the record for video as it is. Where there was no mute from
  // outside, the room isn't told anything.
  if (track.isAudioTrack() && conference.isMutedByFocus) {
    conference.isMutedByFocus = false;
    conference.mutedByFocusActor = undefined;
    room?.muteParticipant(room.myroomjid, false, MediaType.AUDIO);
  } else if (track.isVideoTrack() && conference.isVideoMutedByFocus) {
    conference.isVideoMutedByFocus = false;
    conference.mutedVideoByFocusActor = undefined;
    room?.muteParticipant(room.myroomjid, false, MediaType.VIDEO);
  }
}

/** Where a mute takes the whole stream away, the media session tells it. */
function isToldToBridge(track: VantroLocalTrack): boolean {
  // In the native mobile app a camera track is reported to the bridge and a shared screen isn't.
  // Elsewhere the browser's way of muting decides for both.
  return browser.isNativeMobileApp()
    ? track.getVideoType() !== VideoType.DESKTOP
    : !browser.doesVideoMuteByStreamRemove();
}
