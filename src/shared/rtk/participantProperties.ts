import type { VantroParticipant } from '../../../vantro-client';
import type { MeldoRtkLocalParticipantInfo } from './records';

/** What participants say of themselves in their presence, by the names that all clients know. */
export const MeldoRtkParticipantProperty = {
  UserInfo: 'user-info',
  ParticipantInfo: 'participant-info',
  SipGateway: 'sipgw',
  RaisedHand: 'raisedHand',
  Recorder: 'recorder',
  LocalRecording: 'local-recording',
  /** This device never plays the sound of whoever has it. */
  SChannel: 'sChannel',
  StageInfo: 'stage-info',
  ClientFeatures: 'client-features',
} as const;

type PropertyName = (typeof MeldoRtkParticipantProperty)[keyof typeof MeldoRtkParticipantProperty];

export const buildParticipantProperty = (name: PropertyName, value: unknown) => ({
  name,
  value: JSON.stringify(value),
});

/** Everybody writes his own, so whatever is no record counts as missing. */
export function parseParticipantProperty(
  name: PropertyName,
  participant: Pick<VantroParticipant, 'getProperty'>,
): Record<string, unknown> | undefined {
  try {
    const value: unknown = JSON.parse(String(participant.getProperty(name)));
    return typeof value === 'object' && value !== null
      ? (value as Record<string, unknown>)
      : undefined;
  } catch {
    return undefined;
  }
}

export const mapToMeldoRtkUserInfo = (participant: MeldoRtkLocalParticipantInfo) => ({
  key: participant.userKey,
  avatarUrl: participant.avatarUrl,
  firstName: participant.firstName,
  middleName: participant.middleName,
  lastName: participant.lastName,
  post: participant.post,
  profileUrl: participant.profileUrl,
  avatarInfo: participant.avatarInfo,
});
