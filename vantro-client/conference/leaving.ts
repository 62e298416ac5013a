/*
 * Takes a conference apart in two stages. First come the parts that work without a room: helpers,
 * local tracks, statistics and media sessions. Then the room is detached from the conference and
 * left, and the emitter loses its listeners last, so events sent on the way still arrive.
 */
import type { VantroConference } from '../VantroConference';
import { removeLocalTrack } from './localTracks';
import { removeMember } from './members';
import { cancelStart } from './peerToPeer';

/** Ends the conference for good. What reports it still has its listeners until the room is left. */
export async function leave(conference: VantroConference, reason?: string): Promise<void> {
  // Kept in locals because conference.room is cleared below, before the room itself is left.
  const { rtc, room } = conference;
  conference.e2eping?.stop();
  conference.e2eping = undefined;
  conference.qualityController.dispose();
  for (const track of conference.getLocalTracks()) removeLocalTrack(conference, track);
  rtc.closeBridgeChannel();
  conference._sendConferenceLeftAnalyticsEvent();
  conference.statistics.dispose();
  conference._delayedIceFailed?.cancel();
  cancelStart(conference);
  for (const session of conference.getMediaSessions()) session.close();
  conference.vorlixJingleSession = undefined;
  conference.p2pJingleSession = undefined;
  if (!room) return;

  const breakoutRooms = room.getBreakoutRooms();
  if (reason === 'switch_room' && breakoutRooms.isBreakoutRoom()) {
    room.connection._breakoutMovingToMain = breakoutRooms.getMainRoomJid();
  }
  for (const removeListener of conference.removeRoomListeners) removeListener();
  conference.eventManager.removeXMPPListeners();
  conference._signalingLayer.setChatRoom(undefined);
  // Cleared before the wait, so that a join still under way finds no room when it resumes and
  // stops there.
  conference.room = undefined;
  conference._maybeClearSITimeout();

  try {
    await room.leave(reason);
  } catch (error) {
    // Runs before the finally block, while listeners can still hear that these members are gone.
    for (const participant of conference.getParticipants()) {
      removeMember(conference, participant.getJid());
    }
    throw error;
  } finally {
    rtc.destroy();
    room.removeAllListeners();
    room.removePresenceListeners();
    conference.eventEmitter.removeAllListeners();
  }
}
