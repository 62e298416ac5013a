/*
 * Keeps our display name and the mute state and video type of our tracks in the room's presence,
 * and sends the presence only when an entry has changed.
 */
import type { VantroConference } from '../VantroConference';
import type { VantroLocalTrack } from '../modules/RTC/VantroLocalTrack';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';

/** https://xmpp.org/extensions/xep-0172.html */
const NICK_NS = 'http://jabber.org/protocol/nick';

export function setDisplayName({ room }: VantroConference, name: string): void {
  if (!room) return;
  // An empty name takes the entry out. If there was none, nothing is sent.
  if (name) {
    const attributes = { xmlns: NICK_NS };
    if (room.addOrReplaceInPresence('nick', { value: name, attributes })) room.sendPresence();
  } else if (room.getFromPresence('nick')) {
    room.removeFromPresence('nick');
    room.sendPresence();
  }
}

/** Writes only; answers whether there is anything to send. */
export function setTracksPresence(
  conference: VantroConference,
  tracks: VantroLocalTrack[],
): boolean {
  let isChanged = false;
  for (const track of tracks) {
    // The call stands in the condition by itself, so a change found earlier doesn't keep later
    // tracks from being written.
    if (conference._setTrackMuteStatus(track.getType(), track, track.isMuted())) isChanged = true;
    if (track.isVideoTrack() && conference._setNewVideoType(track)) isChanged = true;
  }
  return isChanged;
}

/** Several reports of one change share a record, and the first is enough. */
export function updateRoomPresence(
  conference: VantroConference,
  session?: JingleMediaSession,
  change?: { skip?: boolean },
): void {
  if (!session || change?.skip) return;
  // Marked before the work and even if nothing turns out to have changed, so that later reports
  // with the same record return at once.
  if (change) change.skip = true;
  const tracks = session.peerconnection.getLocalTracks();
  if (setTracksPresence(conference, tracks)) conference.room?.sendPresence();
}
