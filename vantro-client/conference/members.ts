/*
 * Keeps `conference.participants` in step with the occupants of the room, keyed by the resource of
 * their jid. A join builds the participant, hands him the tracks that were there before him and
 * announces him; a leave first takes his tracks out of the media sessions, then him out of the
 * map. Both let the conference reconsider a peer-to-peer session afterwards, since that depends on
 * who is there. The focus and we ourselves are turned away on both paths. A kick only reports and
 * leaves the map alone.
 */
import { FOCUS_NICKNAME } from '../../contract/signalling';
import type { VantroConference } from '../VantroConference';
import { VantroParticipant } from '../VantroParticipant';
import { VantroConferenceEvents } from '../events';
import { FeatureFlags } from '../modules/util/FeatureFlags';
import { getLogger } from '../modules/util/logger';
import { FEATURE_E2EE, FEATURE_SIPORA } from '../modules/xmpp/features';
import { resourceOf } from '../modules/xmpp/jid';
import { updateDTMFSupport } from './dtmf';
import { applyStartMutedPolicy } from './startMuted';

const logger = getLogger('VantroConference');

/** https://xmpp.org/extensions/xep-0181.html */
const DTMF_FEATURE = 'urn:xmpp:jingle:dtmf:0';

export interface NewMember {
  jid: string;
  nick?: string;
  role: string;
  isHidden: boolean;
  statsId?: string;
  status?: string;
  identity?: Record<string, unknown>;
  botType?: string;
  connectionJid?: string;
  features?: Set<string>;
  isReplacing?: boolean;
}

export function addMember(conference: VantroConference, member: NewMember): void {
  const { jid, nick, isHidden, statsId, status, identity } = member;
  const id = resourceOf(jid);
  // A jid without a resource names no occupant and is ignored as well.
  if (!id || isOurselvesOrFocus(conference, id)) return;

  const participant = new VantroParticipant(
    jid,
    conference,
    nick,
    isHidden,
    statsId,
    status,
    identity,
  );
  participant.setConnectionJid(member.connectionJid);
  participant.setRole(member.role);
  participant.setBotType(member.botType);
  participant.setFeatures(member.features);
  participant.setIsReplacing(member.isReplacing);

  // Media can be faster than presence.
  const early = conference.getActivePeerConnection()?.getRemoteTracks(id) ?? [];
  // Filled before USER_JOINED, so that a listener finds the tracks on the participant it is given.
  participant.tracks.push(...early);

  // Stored before the event goes out, so that a listener can already look him up in the map.
  conference.participants.set(id, participant);
  conference.eventEmitter.emit(VantroConferenceEvents.USER_JOINED, id, participant);
  // Nobody waits for the features. They arrive after USER_JOINED, and what follows from them is
  // set on the participant later.
  void followFeatures(conference, participant);
  if (conference.isJoined()) conference._maybeStartOrStopP2P();
  conference._maybeSetSITimeout();
  checkStartMuted(conference);
}

function isOurselvesOrFocus(conference: VantroConference, id: string): boolean {
  return id === FOCUS_NICKNAME || id === conference.myUserId();
}

async function followFeatures(
  conference: VantroConference,
  participant: VantroParticipant,
): Promise<void> {
  const features = await participant.getFeatures();
  participant.supportsDTMF = features.has(DTMF_FEATURE);
  updateDTMFSupport(conference);
  if (features.has(FEATURE_SIPORA)) participant.setProperty('features_sipora', true);
  if (features.has(FEATURE_E2EE)) participant.setProperty('features_e2ee', true);
}

/** Whoever comes when many are there already starts muted. */
function checkStartMuted(conference: VantroConference): void {
  // A limit of -1 means that there is none.
  const { startAudioMuted = -1, startVideoMuted = -1 } = conference.options.config;
  const isSet = startAudioMuted !== -1 || startVideoMuted !== -1;
  if (!isSet || conference.getActiveMediaSession()) return;
  const count = conference.getParticipantCount();
  // With `startAudioMuted` at 9 the tenth person tips it: 10 > 9 mutes, 9 > 9 doesn't.
  const audio = startAudioMuted !== -1 && count > startAudioMuted;
  const video = startVideoMuted !== -1 && count > startVideoMuted;
  const policy = conference.startMutedPolicy;
  // Further joins change nothing while the policy already mutes what the limits ask for.
  if ((audio && !policy.audio) || (video && !policy.video)) {
    applyStartMutedPolicy(conference, { audio, video });
  }
}

export function removeMember(conference: VantroConference, jid: string, reason?: string): void {
  const id = resourceOf(jid);
  if (!id || isOurselvesOrFocus(conference, id)) return;

  const isRewriting = FeatureFlags.isSsrcRewritingSupported();
  const removedTracks = conference.getMediaSessions().flatMap(session => {
    // Read before the session drops the streams of this person, because the events below still
    // need the tracks.
    const tracks = session.peerconnection.getRemoteTracks(id);
    session._signalingLayer.updateSsrcOwnersOnLeave(id);
    // With SSRC rewriting the streams stay in the session. The tracks only lose their name and
    // owner below, and do so after TRACK_REMOVED, while a listener can still tell whose they were.
    if (!isRewriting) session.removeRemoteStreamsOnLeave(id);
    return tracks;
  });
  for (const track of removedTracks) {
    conference.eventEmitter.emit(VantroConferenceEvents.TRACK_REMOVED, track);
    if (isRewriting) {
      track.setSourceName(undefined);
      track.setOwner(undefined);
    }
  }

  const participant = conference.participants.get(id);
  // Somebody unknown, or reported as gone twice, has no entry and causes no second USER_LEFT.
  if (participant) {
    conference.participants.delete(id);
    conference.eventEmitter.emit(VantroConferenceEvents.USER_LEFT, id, participant, reason);
  }
  // Beginning a direct session needs the room, so without one there is nothing to reconsider. The
  // `true` marks a departure, after which a start is delayed.
  if (!conference.room) return;
  conference._maybeStartOrStopP2P(true);
  conference._maybeClearSITimeout();
}

export interface Kick {
  isLocal: boolean;
  actorId?: string;
  kickedId: string;
  reason?: string;
  isReplaced?: boolean;
}

export function reportKick(conference: VantroConference, kick: Kick): void {
  const { actorId, reason, isReplaced } = kick;
  // We have no entry among the participants, so when we did it ourselves a bare object with our id
  // has to do.
  const actor =
    actorId && actorId === conference.myUserId()
      ? { getId: () => actorId }
      : conference.getParticipantById(actorId);
  if (kick.isLocal) {
    // The listeners stay until the room is left, so they hear of it after our tracks have gone.
    conference
      .leave()
      .catch(error => logger.warn('The room was not left in order:', error))
      .finally(() => conference.xmpp.disconnect());
    // Emitted in the same turn in which leaving begins, hence ahead of the disconnect, which waits
    // for that promise and follows even if it fails.
    conference.eventEmitter.emit(VantroConferenceEvents.KICKED, actor, reason, isReplaced);
    return;
  }
  const kicked = conference.getParticipantById(kick.kickedId);
  kicked?.setIsReplaced(isReplaced);
  conference.eventEmitter.emit(VantroConferenceEvents.PARTICIPANT_KICKED, actor, kicked, reason);
}
