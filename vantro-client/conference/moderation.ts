/*
 * Lets moderators change the room and hands their wishes to it or to its AV moderation. Except for
 * `lock`, the exported functions get the room through `moderatedRoom`, whose undefined turns a
 * refused call into a logged no-op by way of optional chaining. `lock` has a caller waiting for
 * the outcome, so it rejects instead.
 */
import type { VantroConference } from '../VantroConference';
import { VantroConferenceErrors } from '../errors';
import { MediaType } from '../mediaTypes';
import { getLogger } from '../modules/util/logger';
import type { AVModeration } from '../modules/xmpp/AVModeration';
import type { ChatRoom } from '../modules/xmpp/ChatRoom';

const logger = getLogger('VantroConference');

/** Gives the room to those who may change it, and otherwise says what is in the way. */
export function moderatedRoom({ room }: VantroConference, failure: string): ChatRoom | undefined {
  if (room?.isModerator()) return room;
  // The failure text is the start of a sentence: 'Failed to set subject' becomes 'Failed to set
  // subject, not in a room'.
  logger.warn(`${failure}, ${room ? 'participant is not a moderator' : 'not in a room'}`);
  return undefined;
}

function moderationOf(
  conference: VantroConference,
  mediaType: MediaType,
  failure: string,
): AVModeration | undefined {
  const room = moderatedRoom(conference, failure);
  const isMediaType = mediaType === MediaType.AUDIO || mediaType === MediaType.VIDEO;
  // Without a room the reason has been logged already, so a wrong type isn't reported on top of
  // it.
  if (room && !isMediaType) logger.warn(`${failure}, wrong media type passed`);
  return isMediaType ? room?.getAVModeration() : undefined;
}

export function setAVModeration(
  conference: VantroConference,
  mediaType: MediaType,
  isEnabled: boolean,
): void {
  const failure = `Failed to ${isEnabled ? 'enable' : 'disable'} AV moderation`;
  moderationOf(conference, mediaType, failure)?.enable(isEnabled, mediaType);
}

export function decideOnUnmute(
  conference: VantroConference,
  decision: 'approve' | 'reject',
  mediaType: MediaType,
  participantId: string,
): void {
  const moderation = moderationOf(conference, mediaType, `AV moderation ${decision} skipped`);
  // Callers know the id of the participant, while the moderation wants his jid. For an unknown id
  // nothing is sent.
  const participant = conference.getParticipantById(participantId);
  // The decision is also the name of the method, so its two values have to match those of
  // `AVModeration`.
  if (participant) moderation?.[decision](mediaType, participant.getJid());
}

/** An empty password opens the conference again. */
export function lock(conference: VantroConference, password: string): Promise<void> {
  const { room } = conference;
  if (!room?.isModerator()) return Promise.reject(new Error('You are not moderator.'));
  // The room answers through one of three callbacks. The third, for a server without passwords,
  // becomes a rejection with a constant that callers can compare.
  return new Promise((resolve, reject) =>
    room.lockRoom(password, resolve, reject, () =>
      reject(VantroConferenceErrors.PASSWORD_NOT_SUPPORTED),
    ),
  );
}

export function setSubject(conference: VantroConference, subject: string): void {
  moderatedRoom(conference, 'Failed to set subject')?.setSubject(subject);
}
