/*
 * Decides when two people get a direct session, negotiates it and moves the remote tracks between
 * it and the bridge. `startOrStop` is the way in after an arrival or departure: it begins a
 * session, now or by a timer, or cancels and stops. `p2pJingleSession` is set as soon as
 * negotiation begins, while `p2p` turns true only in `leaveBridge`; until then the media stay with
 * the bridge. Negotiation is asynchronous, so a late failure or answer counts only if that field
 * still holds its session.
 */
import type { VantroConference } from '../VantroConference';
import { VantroConferenceEvents } from '../events';
import type { JingleMediaSession, TerminateOptions } from '../modules/jingle/JingleMediaSession';
import {
  ACTION_P2P_ESTABLISHED,
  ACTION_P2P_SWITCH_TO_VORLIX,
  createP2PEvent,
} from '../modules/statistics/AnalyticsEvents';
import { Statistics } from '../modules/statistics/Statistics';
import { getLogger } from '../modules/util/logger';
import { FEATURE_SIPORA } from '../modules/xmpp/features';
import { resourceOf } from '../modules/xmpp/jid';
import { failNegotiation, followCodec, initialiseSession } from './initialiseSession';
import { addTracksOf, removeTracksOf } from './remoteTracks';

// Two people can send their media to each other, past the bridge, where the settings allow it.

const logger = getLogger('VantroConference');

export function isForTwo(conference: VantroConference): boolean {
  const others = conference.getParticipants();
  const isOrdinary = others.every(
    other => other.getBotType() !== 'phantom' && !other.hasFeature(FEATURE_SIPORA),
  );
  // The length is checked as well because `every` is true for an empty list: alone in the room, we
  // have nobody to connect to.
  const result = others.length === 1 && isOrdinary && !conference._hasVisitors;
  logger.debug(`Peer-to-peer with ${others.length} others: ${result}`);
  return result;
}

/** After somebody has come or gone. */
export function startOrStop(conference: VantroConference, isAfterLeave: boolean): void {
  // A session that already exists is left as it is in this case, too.
  if (!conference.isP2PEnabled() || conference.isP2PTestModeEnabled()) {
    logger.info('Auto P2P disabled');
    return;
  }
  const { p2pJingleSession: session } = conference;
  if (isForTwo(conference)) {
    // A session still being negotiated counts as well, so a second one isn't begun beside it.
    if (!session) considerStart(conference, isAfterLeave);
    return;
  }
  // Needed even without a session: a start may be pending since the last departure and would
  // otherwise go off with a third person present.
  cancelStart(conference);
  if (!session) return;
  // Only the initiator reports the switch, so the two sides don't both count it. If the other one
  // simply left, it isn't a switch to the bridge.
  if (session.isInitiator && conference.getParticipants().length > 1) {
    Statistics.sendAnalyticsAndLog(createP2PEvent(ACTION_P2P_SWITCH_TO_VORLIX));
  }
  stopSession(conference);
}

/** Only one of the two begins: whoever has the smaller id. */
function considerStart(conference: VantroConference, isAfterLeave: boolean): void {
  const [other] = conference.getParticipants();
  const { forceInitiator, forceResponder } = conference.options.config.testing ?? {};
  const start = () => startSession(conference, other!.getJid());
  // Being forced to begin skips both the comparison and the delay. Otherwise the ids are compared
  // as strings: 'aaaaaaaa' goes on against 'bbbbbbbb', while the other side, comparing the other
  // way round, returns and waits for the offer.
  if (forceInitiator) start();
  else if (forceResponder || conference.myUserId()! >= other!.getId()!) return;
  else if (!isAfterLeave) start();
  else if (conference.deferredStartP2PTask) {
    logger.error('A peer-to-peer start is already pending');
  } else {
    // The delay is given in seconds, so 3 becomes 3000 ms. An arrival in the meantime cancels the
    // timer through `startOrStop`.
    conference.deferredStartP2PTask = setTimeout(start, conference.backToP2PDelay * 1000);
  }
}

export function cancelStart(conference: VantroConference): void {
  clearTimeout(conference.deferredStartP2PTask);
  // `considerStart` takes a value here for a pending start, so clearing the timer alone isn't
  // enough.
  conference.deferredStartP2PTask = undefined;
}

export function startSession(conference: VantroConference, remoteJid: string): void {
  // Also reached from the timer itself, whose spent handle has to go from the field.
  cancelStart(conference);
  if (conference.p2pJingleSession) {
    logger.error('P2P session already started!');
    return;
  }
  const { myroomjid } = conference.room!;
  const session = conference.xmpp.jingle.newP2PJingleSession(myroomjid, remoteJid);
  // Registers the session before the invitation goes out, since `fail` ignores errors of a session
  // that isn't registered.
  begin(conference, session);
  session.invite(conference.getLocalTracks()).then(
    () => followCodec(conference, session),
    error => fail(conference, session, error),
  );
}

export function acceptPeerOffer(
  conference: VantroConference,
  session: JingleMediaSession,
  jingle: Element,
): void {
  begin(conference, session);
  session.acceptOffer(
    jingle,
    () => {
      // On the answering side the session counts as started once the offer is accepted; on the
      // offering side this event waits for the answer, in `takeAnswer`.
      conference.eventEmitter.emit(VantroConferenceEvents._MEDIA_SESSION_STARTED, session);
      followCodec(conference, session);
    },
    error => fail(conference, session, error),
    conference.getLocalTracks(),
  );
}

/** To an offer of ours. */
export function takeAnswer(
  conference: VantroConference,
  session: JingleMediaSession,
  answer: Element,
): void {
  // The session may have been stopped while the answer was on its way.
  if (session !== conference.p2pJingleSession) return;
  logger.info('P2P setAnswer');
  session.setAnswer(answer).then(
    () => conference.eventEmitter.emit(VantroConferenceEvents._MEDIA_SESSION_STARTED, session),
    error => fail(conference, session, error),
  );
}

function begin(conference: VantroConference, session: JingleMediaSession): void {
  // An interruption noted for an earlier direct connection says nothing about the new one.
  conference.isP2PConnectionInterrupted = false;
  conference.p2pJingleSession = session;
  conference._sendConferenceJoinAnalyticsEvent();
  initialiseSession(conference, session);
}

/** A session that ended meanwhile has nothing to fail at. */
function fail(conference: VantroConference, session: JingleMediaSession, error: unknown): void {
  if (conference.p2pJingleSession === session) failNegotiation(conference, session, error);
}

/** The session with the bridge waits meanwhile. */
export function leaveBridge(conference: VantroConference, session: JingleMediaSession): void {
  const { vorlixJingleSession: bridge } = conference;
  // Switches over first, so that whoever hears of the change already gets the direct session as
  // the active one. Then the bridge's tracks go before the direct ones come, and the bridge is
  // paused last.
  setActive(conference, true);
  if (bridge) removeTracksOf(conference, bridge);
  addTracksOf(conference, session);
  if (bridge) setTransfer(bridge, false);
  conference.statistics.startRemoteStats(session.peerconnection);
  Statistics.sendAnalyticsAndLog(
    createP2PEvent(ACTION_P2P_ESTABLISHED, { initiator: session.isInitiator }),
  );
}

/** With a request for a restart the bridge doesn't take over: its session ends as well. */
export function stopSession(
  conference: VantroConference,
  {
    reason = 'success',
    reasonDescription = 'Turning off P2P session',
    requestRestart = false,
  }: TerminateOptions = {},
): void {
  // `p2p` has to be read before `setActive` resets it. A session that never became active took no
  // media from the bridge, so there are no tracks to move back.
  const { p2pJingleSession: session, p2p: wasActive } = conference;
  if (!session) {
    logger.error('No P2P session to be stopped!');
    return;
  }
  const bridge = wasActive && !requestRestart ? conference.vorlixJingleSession : undefined;
  if (bridge) setTransfer(bridge, true);
  if (wasActive) removeTracksOf(conference, session);
  conference.statistics.stopRemoteStats(session.peerconnection);
  // A terminate message is sent only while we are in the room and the other one is still a
  // participant; otherwise the session ends on our side alone.
  const isOtherThere = conference.getParticipantById(resourceOf(session.remoteJid));
  session.terminate(
    null,
    error => {
      // After a regular end a failed goodbye isn't worth an error.
      if (reason !== 'success') logger.error('The peer-to-peer session was not ended:', error);
    },
    { reason, reasonDescription, sendSessionTerminate: !!conference.room && !!isOtherThere },
  );
  // Given up before `setActive`, whose events let listeners ask for the active session. The
  // bridge's tracks return only after that.
  conference.p2pJingleSession = undefined;
  setActive(conference, false);
  if (bridge) addTracksOf(conference, bridge);
}

function setActive(conference: VantroConference, isActive: boolean): void {
  // Events go out on a real change only. Stopping a session that never connected passes here in
  // silence.
  if (conference.p2p === isActive) return;
  conference.p2p = isActive;
  logger.info(`Peer to peer connection ${isActive ? 'established' : 'closed'}!`);
  if (isActive) {
    Statistics.analytics.addPermanentProperties({ p2pFailed: false });
    adjustPeerVideo(conference);
  }
  const { eventEmitter } = conference;
  eventEmitter.emit(VantroConferenceEvents.P2P_STATUS, conference, isActive);
  eventEmitter.emit(
    VantroConferenceEvents._MEDIA_SESSION_ACTIVE_CHANGED,
    conference.getActiveMediaSession(),
  );
  // The state is announced afresh after the switch, because an interruption of the connection just
  // left needn't hold for the other one.
  eventEmitter.emit(
    conference.isConnectionInterrupted()
      ? VantroConferenceEvents.CONNECTION_INTERRUPTED
      : VantroConferenceEvents.CONNECTION_RESTORED,
  );
}

/** Whoever wants to see nobody needn't be sent anything. */
export function adjustPeerVideo(conference: VantroConference): void {
  // Zero stops our video to the peer, and any other value lets it flow.
  const isWanted = conference.getLastN() !== 0;
  conference.p2pJingleSession
    ?.setP2pVideoTransferActive(isWanted)
    .catch(() => logger.error(`Failed to adjust video transfer status (${isWanted})`));
}

export function setTransfer(bridge: JingleMediaSession, isActive: boolean): void {
  // Callers don't wait for this, so a failure ends here in the log.
  bridge.setMediaTransferActive(isActive).then(
    () => logger.info(`Media transfer with the bridge: ${isActive}`),
    error => logger.error('Media transfer with the bridge could not be changed:', error),
  );
}
