/*
 * Handles both sides of starting muted: a moderator's policy goes out in presence and in the
 * room's metadata, and a policy to be applied here is stored on the conference and announced.
 */
import { START_MUTED_NS } from '../../contract/signalling';
import type { VantroConference } from '../VantroConference';
import { VantroConferenceEvents } from '../events';
import { getLogger } from '../modules/util/logger';
import { moderatedRoom } from './moderation';

const logger = getLogger('VantroConference');

export interface StartMutedPolicy {
  audio: boolean;
  video: boolean;
}

/** For those who come later; a moderator decides. */
export function setStartMutedPolicy(conference: VantroConference, policy: StartMutedPolicy): void {
  const room = moderatedRoom(conference, 'Failed to set start muted policy');
  // Without a room from moderatedRoom nothing is sent, in neither of the two places.
  if (!room) return;
  const { audio, video } = policy;
  logger.info(
    `Setting start muted policy: ${JSON.stringify(policy)} in presence and in conference metadata`,
  );
  conference.sendCommand('startmuted', { attributes: { audio, video, xmlns: START_MUTED_NS } });
  room.getMetadataHandler().setMetadata('startMuted', { audio, video });
}

/** For ourselves; once we are in it is too late. */
export function applyStartMutedPolicy(
  conference: VantroConference,
  { audio, video }: StartMutedPolicy,
): void {
  const policy = conference.startMutedPolicy;
  if (conference.isJoined() || (policy.audio === audio && policy.video === video)) return;
  // Changed in place, so the conference keeps the same object, and listeners are given that one.
  Object.assign(policy, { audio, video });
  conference.eventEmitter.emit(VantroConferenceEvents.START_MUTED_POLICY_CHANGED, policy);
}
