import type { VantroConference } from '../VantroConference';
import { VantroConferenceErrors } from '../errors';
import { MediaType } from '../mediaTypes';
import { getLogger } from '../modules/util/logger';
import type { AVModeration } from '../modules/xmpp/AVModeration';

const logger = getLogger('VantroConference');

/** Gives the room's handler to those who may use it, and otherwise says what is in the way. */
function moderationOf(
  conference: VantroConference,
  mediaType: MediaType,
  failure: string,
): AVModeration | undefined {
  const { room } = conference;
  const isModerator = conference.isModerator();
  const isMediaType = mediaType === MediaType.AUDIO || mediaType === MediaType.VIDEO;
  if (room && isModerator && isMediaType) return room.getAVModeration();
  const reason = !room
    ? 'not in a room'
    : !isModerator
      ? 'participant is not a moderator'
      : 'wrong media type passed';
  logger.warn(`${failure}, ${reason}`);
  return undefined;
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
  const participant = conference.getParticipantById(participantId);
  if (participant) moderation?.[decision](mediaType, participant.getJid());
}

/** An empty password opens the conference again. */
export function lock(conference: VantroConference, password: string): Promise<void> {
  const { room } = conference;
  if (!room?.isModerator()) return Promise.reject(new Error('You are not moderator.'));
  return new Promise((resolve, reject) =>
    room.lockRoom(password, resolve, reject, () =>
      reject(VantroConferenceErrors.PASSWORD_NOT_SUPPORTED),
    ),
  );
}

export function setSubject({ room }: VantroConference, subject: string): void {
  if (room?.isModerator()) {
    room.setSubject(subject);
  } else {
    const reason = room ? 'participant is not a moderator' : 'not in a room';
    logger.warn(`Failed to set subject, ${reason}`);
  }
}
