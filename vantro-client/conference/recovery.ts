import type { VantroConference } from '../VantroConference';
import { VantroConferenceErrors } from '../errors';
import { VantroConferenceEvents } from '../events';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';
import { getLogger } from '../modules/util/logger';

const logger = getLogger('VantroConference');

export function reportInterrupted(conference: VantroConference, session: JingleMediaSession): void {
  setInterrupted(conference, session, true);
  tellIfActive(conference, session, VantroConferenceEvents.CONNECTION_INTERRUPTED);
}

export function reportRestored(conference: VantroConference, session: JingleMediaSession): void {
  setInterrupted(conference, session, false);
  tellIfActive(conference, session, VantroConferenceEvents.CONNECTION_RESTORED);
}

/** The session before it may have ended while it was interrupted. */
export function reportEstablished(conference: VantroConference, session: JingleMediaSession): void {
  setInterrupted(conference, session, false);
  tellIfActive(conference, session, VantroConferenceEvents.CONNECTION_ESTABLISHED);
}

function setInterrupted(
  conference: VantroConference,
  { isP2P }: JingleMediaSession,
  isInterrupted: boolean,
): void {
  if (isP2P) conference.isP2PConnectionInterrupted = isInterrupted;
  else conference.isVorlixConnectionInterrupted = isInterrupted;
}

function tellIfActive(
  conference: VantroConference,
  { isP2P }: JingleMediaSession,
  event: string,
): void {
  if (isP2P === conference.isP2PActive()) conference.eventEmitter.emit(event);
}

export function reportRestart(conference: VantroConference, session: JingleMediaSession): void {
  if (session.isP2P || !conference.options.config.enableForcedReload) return;
  conference.eventEmitter.emit(
    VantroConferenceEvents.CONFERENCE_FAILED,
    VantroConferenceErrors.CONFERENCE_RESTARTED,
  );
}

/** The device slept, and the conference went on without it. */
export function leaveAfterSuspension(
  conference: VantroConference,
  session: JingleMediaSession,
): void {
  if (session.isP2P) return;
  conference.leave().catch(error => logger.warn('The room was not left in order:', error));
  conference.eventEmitter.emit(VantroConferenceEvents.SUSPEND_DETECTED);
}
