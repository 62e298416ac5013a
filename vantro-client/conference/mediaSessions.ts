/*
 * Decides what happens to an incoming offer and cleans up when a session ends. Peer offers pass a
 * chain of checks and are then handed on; bridge offers must come from the focus, replace any
 * earlier bridge session and are answered here. The conference holds at most one session of each
 * sort, and comparing with these two fields tells callbacks and endings whether a session still
 * counts.
 */
import { BRIDGE_SESSION } from '../../contract/signalling';
import type { VantroConference } from '../VantroConference';
import { VantroConferenceEvents } from '../events';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';
import { childElement } from '../modules/jingle/elements';
import {
  ACTION_JINGLE_RESTART,
  ACTION_JINGLE_SI_RECEIVED,
  ACTION_JINGLE_TERMINATE,
  ACTION_P2P_DECLINED,
  createJingleEvent,
} from '../modules/statistics/AnalyticsEvents';
import { Statistics } from '../modules/statistics/Statistics';
import { getLogger } from '../modules/util/logger';
import { openBridgeChannel } from './bridgeChannel';
import { failNegotiation, followCodec, initialiseSession } from './initialiseSession';
import { acceptPeerOffer, isForTwo, setTransfer, stopSession } from './peerToPeer';
import { removeTracksOf } from './remoteTracks';

const logger = getLogger('VantroConference');

export function takeOffer(
  conference: VantroConference,
  session: JingleMediaSession,
  jingle: Element,
  arrivedAt: number,
): void {
  if (session.isP2P) {
    takePeerOffer(conference, session, jingle);
  } else if (conference.isFocus(session.remoteJid)) {
    acceptBridgeOffer(conference, session, jingle, arrivedAt);
  } else {
    refuseOffer(session, {
      reason: 'security-error',
      reasonDescription: 'Rejecting session-initiate from non-focus.',
      errorMsg: 'Rejecting session-initiate from non-focus.',
    });
  }
}

export interface Refusal {
  /**
   * The reason and its description are handed to terminate(), while errorMsg goes to our own log.
   */
  reason: string;
  reasonDescription: string;
  errorMsg?: string;
}

export function refuseOffer(
  session: JingleMediaSession,
  { reason, reasonDescription, errorMsg }: Refusal,
): void {
  if (errorMsg) logger.warn(errorMsg);
  // The session was never stored in the conference, so there is nothing to clean up besides ending
  // it.
  session.terminate(
    null,
    error =>
      logger.warn('An error occurred while trying to terminate invalid Jingle session', error),
    { reason, reasonDescription, sendSessionTerminate: true },
  );
}

function takePeerOffer(
  conference: VantroConference,
  session: JingleMediaSession,
  jingle: Element,
): void {
  // An offer without contents gives an empty name and so fails the first check below.
  const firstContent = childElement(jingle, 'content')?.getAttribute('name') ?? '';
  const refuse = (reason: string, reasonDescription: string, errorMsg: string) =>
    refuseOffer(session, { reason, reasonDescription, errorMsg });
  // The name of the first content shows how the other side describes its media: "0" passes,
  // "audio" is refused.
  if (!['0', '1'].includes(firstContent)) {
    const message = 'P2P across two endpoints in different SDP modes is disabled';
    refuse('decline', 'P2P disabled', message);
  } else if (!conference.isP2PEnabled() && !conference.isP2PTestModeEnabled()) {
    // Either setting is enough; the offer is refused when both are off.
    const message = 'P2P mode disabled in the configuration or browser unsupported';
    refuse('decline', 'P2P disabled', message);
  } else if (conference.p2pJingleSession) {
    // Asked before the number of members matters, so a second offer during a running P2P session
    // is answered with "busy".
    refuse('busy', 'P2P already in progress', 'Duplicated P2P "session-initiate"');
  } else if (!isForTwo(conference)) {
    const message = 'Received P2P "session-initiate" when should not be in P2P mode';
    refuse('decline', 'P2P requirements not met', message);
    Statistics.sendAnalytics(createJingleEvent(ACTION_P2P_DECLINED));
  } else {
    acceptPeerOffer(conference, session, jingle);
  }
}

function acceptBridgeOffer(
  conference: VantroConference,
  session: JingleMediaSession,
  jingle: Element,
  arrivedAt: number,
): void {
  const oldSession = conference.vorlixJingleSession;
  if (oldSession) {
    // We asked for a new session, or the focus has given the old one up without a word.
    conference.statistics.stopRemoteStats(oldSession.peerconnection);
    // The old session has to be gone, with its remote tracks, before the field below is
    // overwritten, since afterwards endSession would no longer know it.
    oldSession.close();
    removeTracksOf(conference, oldSession);
  }
  // Stored before the offer is answered, because the failure callback compares with this field.
  conference.vorlixJingleSession = session;
  conference._maybeClearSITimeout();
  reportBridgeOffer(conference, jingle, arrivedAt);
  try {
    answerBridgeOffer(conference, session, jingle);
  } catch (error) {
    // Cleared before the failure is reported, so that listeners don't find a broken session in the
    // conference.
    session.close();
    conference.vorlixJingleSession = undefined;
    failNegotiation(conference, session, error);
  }
}

function reportBridgeOffer(conference: VantroConference, jingle: Element, arrivedAt: number): void {
  conference.room!.connectionTimes['session.initiate'] = arrivedAt;
  // Set when an earlier bridge session ended, so this offer counts as a restart. A session that
  // was merely replaced doesn't set it.
  if (conference.wasStopped) {
    Statistics.sendAnalyticsAndLog(createJingleEvent(ACTION_JINGLE_RESTART, { p2p: false }));
  }
  // Without the element or its attribute the region is undefined, and the event is sent all the
  // same.
  const region = childElement(jingle, BRIDGE_SESSION)?.getAttribute('region') ?? undefined;
  conference.eventEmitter.emit(VantroConferenceEvents.SERVER_REGION_CHANGED, region);
  Statistics.sendAnalytics(
    createJingleEvent(ACTION_JINGLE_SI_RECEIVED, { p2p: false, value: arrivedAt }),
  );
}

function answerBridgeOffer(
  conference: VantroConference,
  session: JingleMediaSession,
  jingle: Element,
): void {
  // If this throws, no channel is opened and no offer accepted; the caller closes the session.
  initialiseSession(conference, session);
  // With no rate set, the peer connection keeps its own.
  if (conference._desktopSharingFrameRate) {
    session.peerconnection.setDesktopSharingFrameRate(conference._desktopSharingFrameRate);
  }
  openBridgeChannel(conference, jingle, session.peerconnection);
  session.acceptOffer(
    jingle,
    () => startSession(conference, session),
    error => {
      // One that ended meanwhile can't be accepted any more, and needn't.
      if (conference.vorlixJingleSession === session) failNegotiation(conference, session, error);
    },
    conference.getLocalTracks(),
  );
  // Doesn't wait for the callbacks above, so remote statistics may start before the session is
  // accepted.
  conference.statistics.startRemoteStats(session.peerconnection);
}

function startSession(conference: VantroConference, session: JingleMediaSession): void {
  const { eventEmitter } = conference;
  conference._sendConferenceJoinAnalyticsEvent();
  eventEmitter.emit(VantroConferenceEvents._MEDIA_SESSION_STARTED, session);
  // While two people talk directly, the bridge session is kept but transfers nothing. Otherwise it
  // becomes the active one and is announced as such.
  if (conference.isP2PActive()) setTransfer(session, false);
  else eventEmitter.emit(VantroConferenceEvents._MEDIA_SESSION_ACTIVE_CHANGED, session);
  // Done here, once the offer is accepted, so each bridge session gets a single listener.
  followCodec(conference, session);
}

export function endSession(
  conference: VantroConference,
  session: JingleMediaSession,
  condition?: string,
  text?: string,
): void {
  logger.info(`Call ended: ${condition} ${text} P2P: ${session.isP2P}`);
  if (session === conference.vorlixJingleSession) {
    // Remembered for the next offer, which is then reported as a restart.
    conference.wasStopped = true;
    conference.statistics.stopRemoteStats(session.peerconnection);
    Statistics.sendAnalytics(createJingleEvent(ACTION_JINGLE_TERMINATE, { p2p: false }));
    conference.vorlixJingleSession = undefined;
    removeTracksOf(conference, session);
    conference.rtc.onCallEnded();
  } else if (session === conference.p2pJingleSession) {
    // Both values must match; any other ending leaves the permanent property unset.
    if (condition === 'connectivity-error' && text === 'ICE FAILED') {
      Statistics.analytics.addPermanentProperties({ p2pFailed: true });
    }
    // A restart is requested for "success" with the text "restart" alone; "success" with another
    // text just stops the session.
    stopSession(conference, { requestRestart: condition === 'success' && text === 'restart' });
  } else {
    // A session that was already replaced or refused ends up here, and the current sessions stay
    // untouched.
    logger.error(
      'Received onCallEnded for invalid session',
      session.sid,
      session.remoteJid,
      condition,
      text,
    );
  }
}
