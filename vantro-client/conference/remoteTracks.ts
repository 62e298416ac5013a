/*
 * Keeps the participants' remote tracks in step with the kind of session that is active, and
 * passes track events on to the conference. A track enters through addRemoteTrack, which turns
 * away the kind that is not in use; addTracksOf can bring those in later from the session's peer
 * connection, and removeTracksOf takes out one kind. Listeners are attached once per track and
 * stay when it is removed.
 */
import type { VantroConference } from '../VantroConference';
import { VantroConferenceEvents, VantroTrackEvents } from '../events';
import type { TracedPeerConnection } from '../modules/RTC/TracedPeerConnection';
import type { VantroRemoteTrack } from '../modules/RTC/VantroRemoteTrack';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';
import { getLogger } from '../modules/util/logger';

const logger = getLogger('VantroConference');

/** A track can come back after its session has waited for another. */
const followed = new WeakSet<VantroRemoteTrack>();

export function addRemoteTrack(conference: VantroConference, track: VantroRemoteTrack): void {
  if (track.isP2P !== conference.isP2PActive()) {
    logger.info(
      track.isP2P
        ? 'Ignored a peer-to-peer track outside peer-to-peer'
        : 'Ignored a bridge track while peer-to-peer is active',
    );
    return;
  }
  const endpointId = track.getParticipantId();
  const participant = conference.getParticipantById(endpointId);
  // Without a participant the track joins no list but is still announced.
  if (participant) participant.tracks.push(track);
  else logger.info(`Source signaling received before presence for ${endpointId}`);

  const { eventEmitter } = conference;
  // A second set of listeners would double the mute and level events.
  if (!followed.has(track)) followTrack(conference, track);
  eventEmitter.emit(VantroConferenceEvents.TRACK_ADDED, track);
}

function followTrack(conference: VantroConference, track: VantroRemoteTrack): void {
  followed.add(track);
  const { eventEmitter } = conference;
  track.addEventListener(VantroTrackEvents.TRACK_MUTE_CHANGED, () =>
    eventEmitter.emit(VantroConferenceEvents.TRACK_MUTE_CHANGED, track),
  );
  if (track.isAudioTrack()) {
    track.addEventListener(
      VantroTrackEvents.TRACK_AUDIO_LEVEL_CHANGED,
      (level: number, tpc: TracedPeerConnection) => {
        // Levels measured on a connection that isn't the active one are dropped.
        if (tpc !== conference.getActivePeerConnection()) return;
        eventEmitter.emit(
          VantroConferenceEvents.TRACK_AUDIO_LEVEL_CHANGED,
          track.getParticipantId(),
          level,
        );
      },
    );
  }
}

export function removeRemoteTrack(conference: VantroConference, track: VantroRemoteTrack): void {
  for (const participant of conference.getParticipants()) {
    const index = participant.tracks.indexOf(track);
    // There is no event for a track that is in no list, so removing one twice tells of it once.
    if (index < 0) continue;
    participant.tracks.splice(index, 1);
    conference.eventEmitter.emit(VantroConferenceEvents.TRACK_REMOVED, track);
  }
}

/** When the session has ended, or no longer carries the media. */
export function removeTracksOf(conference: VantroConference, { isP2P }: JingleMediaSession): void {
  // Collected into a new array first, because removeRemoteTrack splices the participants' own
  // lists and a loop over those could skip entries.
  const tracks = conference.getParticipants().flatMap(participant => participant.getTracks());
  for (const track of tracks) if (track.isP2P === isP2P) removeRemoteTrack(conference, track);
}

export function addTracksOf(conference: VantroConference, session: JingleMediaSession): void {
  for (const track of session.peerconnection.getRemoteTracks()) {
    // Unlike addRemoteTrack, this passes over tracks whose participant isn't known.
    if (conference.getParticipantById(track.getParticipantId())) addRemoteTrack(conference, track);
  }
}
