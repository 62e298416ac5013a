/*
 * Checks an applicant against the room's record and throws at the first rule he fails: form of the
 * name, outright refusal, PIN, lobby, number of occupants. The order decides which reason he
 * hears. Being a moderator helps only with the lobby.
 */
import { CONFERENCING_NS } from '../../contract/signalling';
import type { ServiceContext } from '../context';
import type { Conference } from './Conference';
import { StanzaError, xml } from './stanzas';

/** By what `refuseEntry` of a room's record says, where it isn't a standard condition. */
const OWN_CONDITIONS = {
  'authentication-required': 'not-authorized',
  'display-name-required': 'not-acceptable',
} as const;

interface Applicant {
  nickname: string;
  isModerator: boolean;
  pinCode: string | null;
  ticketId: string | null;
}

/** Whoever may not enter is told why. */
export function checkAdmission(
  { acceptedTickets }: ServiceContext,
  { room, record }: Conference,
  { nickname, isModerator, pinCode, ticketId }: Applicant,
) {
  if (!/^[0-9a-f]{8}$/.test(nickname)) {
    throw new StanzaError('not-acceptable', 'A name is eight hexadecimal digits');
  }
  if (typeof record.refuseEntry === 'string') throw refusal(record.refuseEntry);
  if (record.securityType === 'pinCode' && pinCode !== record.pinCode) {
    throw new StanzaError('not-authorized', 'Wrong PIN');
  }
  // A ticket counts for the room it was accepted for, so one for another room doesn't get past the
  // lobby.
  const hasTicket = !!ticketId && acceptedTickets.get(ticketId) === record.roomName;
  if (record.enableLobby && !isModerator && !hasTicket) {
    throw new StanzaError('registration-required', 'The lobby decides who enters');
  }
  const limit = record.maxMemberSessionsCount;
  // The focus, when present, is counted too, hence `>`: with a limit of 2, the focus and one
  // person make 2 and another may enter; with two people it is 3, and the next is refused.
  if (typeof limit === 'number' && room.occupants.size > limit) {
    throw new StanzaError('service-unavailable', 'The room is full');
  }
}

function refusal(condition: string): StanzaError {
  // The room's own condition goes along as an extra element beside the standard one. Of the rest,
  // "forbidden" stays as it is and anything else becomes "not-allowed".
  if (condition in OWN_CONDITIONS) {
    const standard = OWN_CONDITIONS[condition as keyof typeof OWN_CONDITIONS];
    return new StanzaError(standard, '', xml(condition, { xmlns: CONFERENCING_NS }));
  }
  return new StanzaError(condition === 'forbidden' ? condition : 'not-allowed');
}
