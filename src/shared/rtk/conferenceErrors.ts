/*
 * Reduces the library's error codes to a short list of types, first as an error that can be thrown
 * and then as plain data. The constructor looks the code up in one table and keeps the code itself
 * just when it isn't found there. mapToConferenceError copies the filled fields and adds a symbol,
 * by which isConferenceError tells its objects from lookalikes.
 */
import { VantroConferenceErrors, VantroConnectionErrors } from '../../../vantro-client/errors';

export type ConferenceErrorType =
  | 'passwordRequired'
  | 'authenticationRequired'
  | 'displayNameRequired'
  | 'accessDenied'
  | 'roomFull'
  | 'connectionFailed'
  | 'conferenceJoinFailed'
  | 'destroyed'
  | 'incompatibleVersions'
  | 'unknown';

const conference = VantroConferenceErrors;
const connection = VantroConnectionErrors;

/**
 * Several codes may share a type: PASSWORD_REQUIRED of either enum ends as 'passwordRequired'. A
 * code without an entry here becomes 'unknown'.
 */
const types: Record<string, ConferenceErrorType> = {
  [conference.PASSWORD_REQUIRED]: 'passwordRequired',
  [connection.PASSWORD_REQUIRED]: 'passwordRequired',
  [conference.AUTHENTICATION_REQUIRED]: 'authenticationRequired',
  [conference.DISPLAY_NAME_REQUIRED]: 'displayNameRequired',
  [conference.NOT_ALLOWED_ERROR]: 'accessDenied',
  [conference.MEMBERS_ONLY_ERROR]: 'accessDenied',
  [conference.CONFERENCE_ACCESS_DENIED]: 'accessDenied',
  [conference.CONFERENCE_MAX_USERS]: 'roomFull',
  [conference.ICE_FAILED]: 'connectionFailed',
  [conference.FOCUS_DISCONNECTED]: 'connectionFailed',
  [conference.FOCUS_LEFT]: 'connectionFailed',
  [conference.OFFER_ANSWER_FAILED]: 'connectionFailed',
  [conference.VIDEO_BRIDGE_NOT_AVAILABLE]: 'connectionFailed',
  [connection.CONNECTION_DROPPED_ERROR]: 'connectionFailed',
  [connection.SERVER_ERROR]: 'connectionFailed',
  [connection.CONFERENCE_REQUEST_FAILED]: 'connectionFailed',
  [connection.OTHER_ERROR]: 'connectionFailed',
  [conference.CONNECTION_ERROR]: 'conferenceJoinFailed',
  [conference.CONFERENCE_DESTROYED]: 'destroyed',
  [conference.GRACEFUL_SHUTDOWN]: 'destroyed',
  [conference.CONFERENCE_RESTARTED]: 'destroyed',
  [conference.INCOMPATIBLE_SERVER_VERSIONS]: 'incompatibleVersions',
};

/** Why a conference couldn't be joined, or had to end. */
export class MeldoRtkConferenceError extends Error {
  override name = 'MeldoRtkConferenceError';
  readonly type: ConferenceErrorType;
  readonly reason?: string;
  /** The library's code, where we have no type for it. */
  override readonly cause?: unknown;

  constructor(code: unknown, details: readonly unknown[] = []) {
    const type = types[String(code)] ?? 'unknown';
    super(type);
    this.type = type;
    // The first detail may be something other than text, such as a number; it is then left out,
    // not converted.
    if (typeof details[0] === 'string') this.reason = details[0];
    if (type === 'unknown') this.cause = code;
  }
}

/**
 * Spreading an object copies this key, but a JSON round trip drops it, and isConferenceError then
 * says false.
 */
const isMapped = Symbol('ConferenceError');

/** The same as plain data, for the state. */
export interface ConferenceError {
  type: ConferenceErrorType;
  reason?: string;
  cause?: unknown;
  [isMapped]: true;
}

export function mapToConferenceError(error: unknown): ConferenceError {
  if (!(error instanceof MeldoRtkConferenceError)) {
    // A foreign error isn't looked up by its message; it goes along whole as the cause.
    return { type: 'unknown', cause: error, [isMapped]: true };
  }
  const { type, reason, cause } = error;
  // Spreading false adds nothing, so an absent reason or cause leaves no key behind.
  return {
    type,
    ...(reason !== undefined && { reason }),
    ...(cause !== undefined && { cause }),
    [isMapped]: true,
  };
}

export function isConferenceError(value: unknown): value is ConferenceError {
  return typeof value === 'object' && value !== null && isMapped in value;
}
