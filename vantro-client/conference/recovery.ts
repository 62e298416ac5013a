/*
 * Follows the two kinds of session, direct and through the bridge, and decides what a conference
 * does when one breaks. An interruption or its end updates the flag of its kind and is announced
 * only if that kind is active. A failed direct session falls back to the bridge; a failed bridge
 * session gets a delayed restart until the retries are used up, after which the conference fails.
 * Ending a bridge session is left to stopBridgeSession, whose options say whether a replacement is
 * wanted.
 */
import type { VantroConference } from '../VantroConference';
import { VantroConferenceErrors } from '../errors';
import { VantroConferenceEvents } from '../events';
import { IceFailedHandling } from '../modules/connectivity/IceFailedHandling';
import type { JingleMediaSession, TerminateOptions } from '../modules/jingle/JingleMediaSession';
import {
  ACTION_P2P_FAILED,
  ACTION_VORLIX_ICE_FAILED,
  ICE_ESTABLISHMENT_DURATION_DIFF,
  createP2PEvent,
  createVorlixIceFailedEvent,
} from '../modules/statistics/AnalyticsEvents';
import { Statistics } from '../modules/statistics/Statistics';
import { getLogger } from '../modules/util/logger';
import { isValidNumber } from '../modules/util/numbers';
import { MAX_CONNECTION_RETRIES, getJitterDelay } from '../modules/util/retry';
import { leaveBridge, startOrStop, stopSession } from './peerToPeer';
import { removeTracksOf } from './remoteTracks';

const logger = getLogger('VantroConference');

const MIN_RESTART_DELAY_MS = 1_000;

export function reportInterrupted(conference: VantroConference, session: JingleMediaSession): void {
  setInterrupted(conference, session, true);
  tellIfActive(conference, session, VantroConferenceEvents.CONNECTION_INTERRUPTED);
}

export function reportRestored(conference: VantroConference, session: JingleMediaSession): void {
  setInterrupted(conference, session, false);
  // Cancels the handling, not the timer that is to start it: the timer still runs out and counts
  // the failure.
  if (!session.isP2P) conference._delayedIceFailed?.cancel();
  tellIfActive(conference, session, VantroConferenceEvents.CONNECTION_RESTORED);
}

export function reportEstablished(conference: VantroConference, session: JingleMediaSession): void {
  const { p2pJingleSession: direct, vorlixJingleSession: bridge } = conference;
  if (session.isP2P && session !== direct) {
    logger.error('Connection established by an unknown peer-to-peer session');
  }
  const [p2p, vorlix] = [direct?.establishmentDuration, bridge?.establishmentDuration];
  // Reports nothing until both sessions have a valid duration. The value is positive when the
  // direct one took longer: 900 and 400 give 500.
  if (isValidNumber(p2p) && isValidNumber(vorlix)) {
    Statistics.sendAnalytics(ICE_ESTABLISHMENT_DURATION_DIFF, { value: p2p - vorlix });
  }
  // The session before it may have ended while it was interrupted.
  setInterrupted(conference, session, false);
  tellIfActive(conference, session, VantroConferenceEvents.CONNECTION_ESTABLISHED);
  // Comes last, so that the direct connection is announced before the bridge is left.
  if (session === direct) leaveBridge(conference, session);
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
  // Trouble in the session that isn't active stays in its flag, without an event.
  if (isP2P === conference.isP2PActive()) conference.eventEmitter.emit(event);
}

/**
 * A conference survives so many failures, however long it worked in between. One that healed by
 * itself before anything was done counts as well.
 */
export function handleIceFailure(conference: VantroConference, session: JingleMediaSession): void {
  // A direct session goes no further than this: it isn't the bridge session, so the next line
  // returns. Nor does a bridge session that has been replaced.
  if (session.isP2P) returnToBridge(conference);
  if (session !== conference.vorlixJingleSession) return;
  if (conference._iceRestarts >= MAX_CONNECTION_RETRIES) {
    failForGood(conference);
    return;
  }
  // Grows with the failures counted so far: with the random part at its upper end, 1000, 1999 and
  // 3999 ms for counts 0, 1 and 2.
  const delayMs = getJitterDelay(conference._iceRestarts, MIN_RESTART_DELAY_MS);
  // Made before the delay begins, so that a recovery during it has something to cancel. A further
  // failure puts a new one in its place, and a timer starts whichever is current when it fires.
  conference._delayedIceFailed = new IceFailedHandling(conference);
  setTimeout(() => {
    logger.error(`triggering ice restart after ${delayMs}`);
    conference._delayedIceFailed?.start();
    // Counted only when the delay is over, so two failures within it are given the same step of
    // the delay.
    conference._iceRestarts += 1;
  }, delayMs);
}

function returnToBridge(conference: VantroConference): void {
  const { p2pJingleSession: session } = conference;
  Statistics.analytics.addPermanentProperties({ p2pFailed: true });
  if (session) {
    const { isInitiator: initiator } = session;
    Statistics.sendAnalyticsAndLog(createP2PEvent(ACTION_P2P_FAILED, { initiator }));
  }
  stopSession(conference, { reason: 'connectivity-error', reasonDescription: 'ICE FAILED' });
}

function failForGood(conference: VantroConference): void {
  logger.warn(
    'ICE failed, force reloading the conference after failed attempts to re-establish ICE',
  );
  Statistics.sendAnalyticsAndLog(
    createVorlixIceFailedEvent(ACTION_VORLIX_ICE_FAILED, {
      participantId: conference.myUserId(),
      userRegion: conference.options.config.deploymentInfo?.userRegion,
    }),
  );
  failIce(conference);
}

function failIce({ eventEmitter }: VantroConference): void {
  eventEmitter.emit(VantroConferenceEvents.CONFERENCE_FAILED, VantroConferenceErrors.ICE_FAILED);
}

/** On request the focus offers a new session in its place. */
export function stopBridgeSession(
  conference: VantroConference,
  options: TerminateOptions = {},
): void {
  const session = conference.vorlixJingleSession;
  if (!session) {
    logger.error('No Vorlix session to be stopped');
    return;
  }
  removeTracksOf(conference, session);
  conference.statistics.stopRemoteStats(session.peerconnection);
  session.terminate(
    () => {
      // By now a new session may have taken its place; clearing without the check would drop that
      // one.
      if (conference.vorlixJingleSession === session) conference.vorlixJingleSession = undefined;
    },
    ({ reason, msg }) => {
      logger.error('The session with the bridge could not be ended:', reason, msg);
      // Only a restart depends on this request getting through: without it no new session is
      // offered, so the conference fails. For any other ending the log is enough.
      if (!options.requestRestart || !options.sendSessionTerminate) return;
      logger.error('session-terminate for ice restart failed: reloading the client');
      failIce(conference);
    },
    options,
  );
}

export function restartSessions(conference: VantroConference): void {
  const requestRestart = true;
  if (conference.p2pJingleSession) {
    stopSession(conference, { reasonDescription: 'restart', requestRestart });
  }
  if (conference.vorlixJingleSession) {
    stopBridgeSession(conference, {
      reason: 'success',
      reasonDescription: 'restart required',
      requestRestart,
      sendSessionTerminate: true,
    });
  }
  startOrStop(conference, false);
}

export function reportRestart(conference: VantroConference, session: JingleMediaSession): void {
  // Only where a forced reload is configured does the restart of a bridge session reach the
  // application from here, as a failed conference.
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
  // Not awaited: the event goes out whether or not leaving succeeds, and a rejection is only
  // logged.
  conference.leave().catch(error => logger.warn('The room was not left in order:', error));
  conference.eventEmitter.emit(VantroConferenceEvents.SUSPEND_DETECTED);
}
