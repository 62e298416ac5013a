import type { VantroConference } from '../VantroConference';
import {
  getSourceIndexFromSourceName,
  getSourceNameForVantroTrack,
} from '../modules/signaling/sourceNames';
import { setTracksPresence } from './presence';

/** What the others see first already holds the state of our tracks. */
export async function join(
  conference: VantroConference,
  password: string,
  replaceParticipant: boolean,
): Promise<void> {
  const { room } = conference;
  if (!room) return;
  const endpointId = conference.myUserId();
  setTracksPresence(conference, conference.getLocalTracks());
  await room.join(password, replaceParticipant);
  // Left by somebody who heard of the join before us.
  if (!conference.room) return;
  if (conference.myUserId() !== endpointId) renameSources(conference);
  conference._maybeSetSITimeout();
}

/** Somebody in the room had our name already, so we got another one; sources are named after it. */
function renameSources(conference: VantroConference): void {
  const tracks = conference.getLocalTracks();
  for (const track of tracks) {
    const oldName = track.getSourceName()!;
    conference._signalingLayer.setTrackMuteStatus(oldName, true);
    const index = getSourceIndexFromSourceName(oldName);
    track.setSourceName(
      getSourceNameForVantroTrack(conference.myUserId()!, track.getType(), index),
    );
  }
  if (setTracksPresence(conference, tracks)) conference.room?.sendPresence();
}
