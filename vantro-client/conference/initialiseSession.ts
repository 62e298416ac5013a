/*
 * Prepares a media session with the conference's codec preferences, passes its codec changes on to
 * the conference's listeners and turns a failed negotiation into conference events. It keeps no
 * state of its own: all it reads comes from the conference and the session handed in.
 */
import type { VantroConference } from '../VantroConference';
import { VantroConferenceErrors } from '../errors';
import { MediaSessionEvents, VantroConferenceEvents } from '../events';
import { MediaType } from '../mediaTypes';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';
import { FeatureFlags } from '../modules/util/FeatureFlags';
import { getLogger } from '../modules/util/logger';

const logger = getLogger('VantroConference');

export function initialiseSession(conference: VantroConference, session: JingleMediaSession): void {
  const { codecController } = conference.qualityController;
  const kind = session.isP2P ? 'p2p' : 'vorlix';
  // The conference must have a room by now. The codec settings and the stream flag follow the
  // spread, so they win over entries of the same name in the configuration.
  session.initialize(conference.room!, conference.rtc, conference._signalingLayer, {
    ...conference.options.config,
    codecSettings: {
      mediaType: MediaType.VIDEO,
      codecList: codecController.getCodecPreferenceList(kind),
      screenshareCodec: codecController.getScreenshareCodec(kind),
    },
    enableInsertableStreams: FeatureFlags.isRunInLiteModeEnabled(),
  });
}

export function followCodec({ eventEmitter }: VantroConference, session: JingleMediaSession): void {
  // Each call adds a new listener, so call this once per session, or one codec change is emitted
  // several times.
  session.addEventListener(MediaSessionEvents.VIDEO_CODEC_CHANGED, () =>
    eventEmitter.emit(VantroConferenceEvents.VIDEO_CODEC_CHANGED),
  );
}

/**
 * Without a media session people would sit in a silent room. An offer that we couldn't take is
 * reported by a second error beside the common one.
 */
export function failNegotiation(
  { eventEmitter }: VantroConference,
  session: JingleMediaSession,
  error: unknown,
): void {
  logger.error(`Session ${session.sid} could not be negotiated:`, error);
  const { CONFERENCE_FAILED } = VantroConferenceEvents;
  eventEmitter.emit(CONFERENCE_FAILED, VantroConferenceErrors.OFFER_ANSWER_FAILED, error);
  // Listeners get the same event twice for an offer that we received, and the second time without
  // the error object.
  if (!session.isInitiator) eventEmitter.emit(CONFERENCE_FAILED, 'conference.jingleError');
}
