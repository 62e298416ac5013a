import type { Room } from '../../shared/api';

/** Somebody in the room: the user key of a signed-in person, or the id of an anonymous one. */
export interface ParticipantIdentity {
  userKey?: string;
  anonymousId?: string;
}

export function isListedAsModerator(
  room: Room | undefined,
  { userKey, anonymousId }: ParticipantIdentity,
): boolean {
  const isListed = anonymousId
    ? room?.anonymousModerators?.some(moderator => moderator.anonymousId === anonymousId)
    : room?.moderators?.some(({ key }) => key === userKey);
  return isListed === true;
}

export const roomHasModerator = (room: Room | undefined): boolean =>
  Boolean(room?.moderators?.length || room?.anonymousModerators?.length);

/** Whether the room grants a participant the rights of a moderator. */
export function isParticipantModerator(
  room: Room | undefined,
  participant: ParticipantIdentity,
): boolean {
  // Or nobody could become the moderator of a room that has none.
  if (room && !roomHasModerator(room)) return Boolean(participant.userKey);
  return isListedAsModerator(room, participant);
}
