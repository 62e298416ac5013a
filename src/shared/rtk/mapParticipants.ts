/*
 * Builds plain records of remote participants and cloud recorders. Property values may have any
 * shape, so they pass small type checks that give undefined for what doesn't fit, and
 * withoutMissing then drops those keys. A cloud recorder is made from a participant that is
 * already mapped.
 */
import type { VantroParticipant } from '../../../vantro-client';
import { MeldoRtkParticipantProperty, parseParticipantProperty } from './participantProperties';
import type { CloudRecorder, MeldoRtkRemoteParticipant } from './records';

const MAX_NAME_LENGTH = 50;

type Described = Pick<VantroParticipant, 'getId' | 'getDisplayName' | 'getProperty'>;
type Sources = ReadonlyMap<string, ReadonlyMap<string, unknown>>;

export function mapToMeldoRtkRemoteParticipant(
  participant: Described,
  sources?: Sources,
): MeldoRtkRemoteParticipant {
  const { UserInfo, ParticipantInfo, RaisedHand, ClientFeatures, LocalRecording, SipGateway } =
    MeldoRtkParticipantProperty;
  // A property that gives nothing becomes {}, so its fields can be read without further tests.
  const read = (name: typeof UserInfo | typeof ParticipantInfo | typeof RaisedHand) =>
    parseParticipantProperty(name, participant) ?? {};
  const user = read(UserInfo);
  const hand = read(RaisedHand);
  // With just the first name 'Ben' this makes 'Ben ', which shorten trims. With neither name it is
  // empty, and the participant's own display name is used.
  const fullName = shorten(`${textOf(user.firstName) ?? ''} ${textOf(user.lastName) ?? ''}`);
  // Without sources the status is 'active'. With sources it takes at least one non-empty inner
  // map; an empty outer map means 'inactive'.
  return withoutMissing({
    id: participant.getId(),
    displayName: fullName || shorten(participant.getDisplayName() ?? ''),
    raisedHand: hand.handRaised === true,
    raisedHandOrder: numberOf(hand.handRaiseOrder),
    raisedHandTimestamp: numberOf(hand.serverTimestamp),
    isLocalRecorder: participant.getProperty(LocalRecording) === '1',
    connectionStatus: sources && !hasEntries(sources) ? 'inactive' : 'active',
    screenShareDrawAccess: readDrawAccess(parseParticipantProperty(ClientFeatures, participant)),
    userKey: textOf(user.key),
    post: textOf(user.post),
    avatarURL: textOf(user.avatarUrl),
    anonymousId: textOf(read(ParticipantInfo).anonymousId),
    sipNumber: textOf(participant.getProperty(SipGateway)),
  });
}

export function mapToCloudRecorder({
  id,
  userKey,
  displayName,
}: MeldoRtkRemoteParticipant): CloudRecorder {
  return withoutMissing({ participantId: id, userKey, displayName });
}

function readDrawAccess(features?: Record<string, unknown>) {
  // ssDraw may be null or absent, and destructuring either would throw.
  const { enabled } = (features?.ssDraw ?? {}) as { enabled?: unknown };
  // Anything but a real boolean counts as no statement, which differs from a clear false: that
  // gives 'viewOnly'.
  if (typeof enabled !== 'boolean') return 'off';
  return enabled ? 'allowed' : 'viewOnly';
}

function hasEntries(sources: Sources): boolean {
  return [...sources.values()].some(ofType => ofType.size > 0);
}

/**
 * Spreading splits by code points, so the cut can't leave half a surrogate pair.
 */
const shorten = (name: string) => [...name.trim()].slice(0, MAX_NAME_LENGTH).join('');
const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined);
/**
 * Zero is kept here, while textOf drops the empty string.
 */
const numberOf = (value: unknown) => (typeof value === 'number' ? value : undefined);

/**
 * Tests for undefined alone, so false, 0 and an empty display name stay in the record.
 */
function withoutMissing<Entry extends object>(entry: Entry): Entry {
  return Object.fromEntries(
    Object.entries(entry).filter(([, value]) => value !== undefined),
  ) as Entry;
}
