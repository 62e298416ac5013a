import type { VantroConference } from '../VantroConference';
import { VantroConferenceErrors } from '../errors';
import { VantroConferenceEvents } from '../events';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';
import { getLogger } from '../modules/util/logger';

const logger = getLogger('VantroConference');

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
