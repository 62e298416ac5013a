/*
 * Brings local tracks into the conference, exchanges them and takes them out. A change goes to the
 * media sessions first; once they have taken it, the track is set up or removed in the conference,
 * and then bridge and room presence are updated. A refused track therefore never counts as part of
 * the conference. The handlers that connect a track to the conference are stored on the track
 * itself, so that removal can find them again.
 */
import type { VantroConference } from '../VantroConference';
import { VantroTrackError } from '../VantroTrackError';
import { VantroTrackErrors } from '../errors';
import { VantroConferenceEvents, VantroTrackEvents } from '../events';
import { MediaType, VideoType } from '../mediaTypes';
import type { TracedPeerConnection } from '../modules/RTC/TracedPeerConnection';
import type { VantroLocalTrack } from '../modules/RTC/VantroLocalTrack';
import type { JingleMediaSession, SessionError } from '../modules/jingle/JingleMediaSession';
import { getSourceNameForVantroTrack } from '../modules/signaling/sourceNames';
import { getLogger } from '../modules/util/logger';
import { sendBridgeVideoType } from './bridgeVideoType';
import { reportMuteChange } from './muting';

const logger = getLogger('VantroConference');

export async function addTrack(
  conference: VantroConference,
  track: VantroLocalTrack,
): Promise<unknown> {
  const mediaType = track.getType();
  const tracks = conference.getLocalTracks(mediaType);
  // The first track of a media type replaces nothing, so it takes the same path as an exchange.
  if (!tracks.length) {
    await conference.replaceTrack(undefined, track);
    if (track.getVideoType() === VideoType.DESKTOP) updateRoomPresence(conference);
    return undefined;
  }
  // Adding a track twice changes nothing and hands the track back.
  if (tracks[0] === track) return track;

  const isSameKind = (other: VantroLocalTrack) => other.getVideoType() === track.getVideoType();
  // Unless the configuration allows more, a second audio track is refused in any case, a second
  // video track just when one of its video type is there. Camera and desktop pass; camera and
  // camera don't.
  if (
    !conference.options.config.testing?.allowMultipleTracks &&
    (mediaType !== MediaType.VIDEO || tracks.some(isSameKind))
  ) {
    throw new Error(`Cannot add second ${mediaType} track to the conference`);
  }

  // The name has to be set before the sessions see the track, as it identifies the source to the
  // others.
  track.setSourceName(newSourceName(conference, track));
  await changeSessions(conference, session => session.addTracks([track]));
  setupNewTrack(conference, track);
  if (track.isVideoTrack()) sendBridgeVideoType(conference, track);
  updateRoomPresence(conference);
  remindOfRemoteMute(conference, track);
  return undefined;
}

export function replaceTrack(
  conference: VantroConference,
  oldTrack: VantroLocalTrack | undefined,
  newTrack: VantroLocalTrack | undefined,
): Promise<void> {
  const oldVideoType = oldTrack?.getVideoType();
  const newVideoType = newTrack?.getVideoType();
  // Checked only if both tracks are given, so adding to nothing and removing without a successor
  // pass. The error is thrown straight from the call, before there is a promise.
  if (oldTrack && newTrack && oldVideoType !== newVideoType) {
    throw new Error(
      `Replacing a track of videoType=${oldVideoType} with a track of videoType=${newVideoType} is` +
        ' not supported in this mode.',
    );
  }
  return exchangeTracks(conference, oldTrack, newTrack).catch(error => {
    logger.error(`replaceTrack failed: ${(error as Error)?.stack}`);
    throw error;
  });
}

async function exchangeTracks(
  conference: VantroConference,
  givenOldTrack: VantroLocalTrack | undefined,
  newTrack: VantroLocalTrack | undefined,
): Promise<void> {
  // The successor inherits the name, so for the others the source goes on. Without an old track it
  // gets the lowest free one.
  newTrack?.setSourceName(givenOldTrack?.getSourceName() ?? newSourceName(conference, newTrack));

  const belongs = givenOldTrack?.conference === conference;
  if (givenOldTrack && !belongs) {
    logger.warn(`Track ${givenOldTrack.getId()} to be replaced isn't in this conference`);
  }
  // An old track from elsewhere is treated as none: the new one is simply added, and the foreign
  // one is left as it is.
  const oldTrack = belongs ? givenOldTrack : undefined;
  // Checked before any session is touched, so a disposed track changes nothing there.
  if (oldTrack?.disposed || newTrack?.disposed) {
    throw new VantroTrackError(VantroTrackErrors.TRACK_IS_DISPOSED);
  }

  // If a session that is still open refuses, this throws and the old track stays in the
  // conference.
  await changeSessions(conference, session => session.replaceTrack(oldTrack, newTrack));
  // Its source stays in our presence, and there it must not go on as if it could be heard.
  if (oldTrack && !newTrack && !oldTrack.isMuted()) oldTrack._sendMuteStatus(true);
  // The old track leaves before the new one is set up, so listeners hear of the removal first.
  if (oldTrack) removeLocalTrack(conference, oldTrack);
  if (newTrack) setupNewTrack(conference, newTrack);
  if (newTrack?.isVideoTrack()) sendBridgeVideoType(conference, newTrack);
  updateRoomPresence(conference);
  if (newTrack) remindOfRemoteMute(conference, newTrack);
}

/**
 * A session that ends meanwhile has nothing to change any more; one that begins meanwhile was given
 * the tracks as they were before.
 */
async function changeSessions(
  conference: VantroConference,
  change: (session: JingleMediaSession) => Promise<void>,
): Promise<void> {
  const changed = new Set<JingleMediaSession>();
  const changeOne = async (session: JingleMediaSession) => {
    // Noted before the change is awaited, so that no session is tried twice, whether it succeeds
    // or fails.
    changed.add(session);
    try {
      await change(session);
    } catch (error) {
      // The error of a session that has closed is dropped; that of an open one fails the whole
      // change.
      if (!session.closed) throw error;
    }
  };
  const findOthers = () => conference.getMediaSessions().filter(session => !changed.has(session));
  // Looks again after each round. If sessions A and B are changed and C begins meanwhile, the
  // second round changes C, and the third search finds nothing and ends the loop.
  for (let others = findOthers(); others.length; others = findOthers()) {
    await Promise.all(others.map(changeOne));
  }
}

/** With the lowest free index: a shared screen keeps its "-v1" when the camera beside it has gone. */
function newSourceName(conference: VantroConference, track: VantroLocalTrack): string {
  const mediaType = track.getType();
  const taken = conference.getLocalTracks(mediaType).map(other => other.getSourceName());
  // Ends at the first gap: with indexes 0 and 2 taken it gives 1, with 0 and 1 taken it gives 2.
  for (let index = 0; ; index++) {
    const name = getSourceNameForVantroTrack(conference.myUserId()!, mediaType, index);
    if (!taken.includes(name)) return name;
  }
}

function setupNewTrack(conference: VantroConference, track: VantroLocalTrack): void {
  if (!track.getSourceName()) track.setSourceName(newSourceName(conference, track));
  conference.rtc.addLocalTrack(track);
  track.setConference(conference);

  // Kept on the track because removing a listener takes the very same function that was added.
  track.muteHandler = () => reportMuteChange(conference, track);
  track.addEventListener(VantroTrackEvents.TRACK_MUTE_CHANGED, track.muteHandler);
  if (track.isAudioTrack()) {
    track.audioLevelHandler = (level: number, tpc?: TracedPeerConnection) => {
      // With two sessions the same microphone can be measured on both connections; levels of the
      // one not in use are dropped. A level that comes without a connection is passed on.
      if (tpc && tpc !== conference.getActivePeerConnection()) return;
      conference.eventEmitter.emit(
        VantroConferenceEvents.TRACK_AUDIO_LEVEL_CHANGED,
        conference.myUserId(),
        level,
      );
    };
    track.addEventListener(VantroTrackEvents.TRACK_AUDIO_LEVEL_CHANGED, track.audioLevelHandler);
  }
  // Comes last, so that a listener finds the track already registered and its handlers in place.
  conference.eventEmitter.emit(VantroConferenceEvents.TRACK_ADDED, track);
}

/**
 * Undoes what setupNewTrack did, but leaves the media sessions alone. An exchange calls it after
 * they have given the track up, and leave() calls it just before closing them.
 */
export function removeLocalTrack(conference: VantroConference, track: VantroLocalTrack): void {
  track.setConference(undefined);
  conference.rtc.removeLocalTrack(track);
  if (track.muteHandler) {
    track.removeEventListener(VantroTrackEvents.TRACK_MUTE_CHANGED, track.muteHandler);
  }
  if (track.audioLevelHandler) {
    track.removeEventListener(VantroTrackEvents.TRACK_AUDIO_LEVEL_CHANGED, track.audioLevelHandler);
  }
  conference.eventEmitter.emit(VantroConferenceEvents.TRACK_REMOVED, track);
}

/** The track's media came back, after a mute that had stopped its camera. */
export function attachMedia(conference: VantroConference, track: VantroLocalTrack) {
  // A session that fails doesn't reject the result; the caller gets one outcome per session. A
  // track that isn't in this conference goes through the whole of addTrack instead.
  return Promise.allSettled(
    track.conference === conference
      ? conference.getMediaSessions().map(session => session.addTrackToPc(track))
      : [conference.addTrack(track)],
  );
}

/**
 * Takes the track from the peer connections while it stays in the conference, so its name and
 * handlers remain for attachMedia. A track of no or another conference gives an empty result.
 */
export function detachMedia(conference: VantroConference, track: VantroLocalTrack) {
  return Promise.allSettled(
    track.conference === conference
      ? conference.getMediaSessions().map(session => session.removeTrackFromPc(track))
      : [],
  );
}

/** The focus takes no more senders of this kind, so nobody hears or sees the track. */
export function reportRefusedSource(
  conference: VantroConference,
  session: JingleMediaSession | undefined,
  error: SessionError,
  mediaType: MediaType,
): void {
  if (!session) return;
  logger.warn(`Source-add rejected on ${session.sid}: ${error.reason}, ${error.msg}`);
  // Names the first local track of this media type, or undefined if there is none.
  conference.eventEmitter.emit(
    VantroConferenceEvents.TRACK_UNMUTE_REJECTED,
    conference.getLocalTracks(mediaType)[0],
  );
}

function updateRoomPresence(conference: VantroConference): void {
  conference._updateRoomPresence(conference.getActiveMediaSession());
}

function remindOfRemoteMute(conference: VantroConference, track: VantroLocalTrack): void {
  // A track that arrives during a remote mute causes no mute event of its own, so the report is
  // made here.
  if (conference.isMutedByFocus || conference.isVideoMutedByFocus) {
    reportMuteChange(conference, track);
  }
}
