/*
 * Feeds raw participant properties, as text, into the mapping and compares the whole record. Each
 * row states just what differs from the record of a participant who has no properties.
 */
import { PlayedParticipant } from '../../testing/playedLibrary';
import { mapToMeldoRtkRemoteParticipant } from './mapParticipants';

const json = JSON.stringify;

// Sixty of these emoji are 120 UTF-16 units; a cut at 50 units would leave 25 of them, while 50
// are expected. The hand's order 0 has to come through although it is falsy. In the row that makes
// no sense, values of a wrong type, an empty sipgw and 'true' in place of '1' leave the defaults
// as they are.
test.each([
  [
    'the name of the user record wins',
    { 'user-info': json({ firstName: 'Ben', key: 'ben', post: 'Pilot', avatarUrl: '/b' }) },
    { displayName: 'Ben', userKey: 'ben', post: 'Pilot', avatarURL: '/b' },
  ],
  [
    'without names there, the other one stays',
    { 'user-info': json({ key: 'ben' }) },
    { userKey: 'ben' },
  ],
  [
    'a long name is cut between letters',
    { 'user-info': json({ firstName: '🙂'.repeat(60) }) },
    { displayName: '🙂'.repeat(50) },
  ],
  [
    'a raised hand',
    { raisedHand: json({ handRaised: true, handRaiseOrder: 0, serverTimestamp: 5 }) },
    { raisedHand: true, raisedHandOrder: 0, raisedHandTimestamp: 5 },
  ],
  [
    'drawing may be allowed',
    { 'client-features': json({ ssDraw: { enabled: true } }) },
    { screenShareDrawAccess: 'allowed' },
  ],
  [
    'or not',
    { 'client-features': json({ ssDraw: { enabled: false } }) },
    { screenShareDrawAccess: 'viewOnly' },
  ],
  ['a guest', { 'participant-info': json({ anonymousId: 'guest-1' }) }, { anonymousId: 'guest-1' }],
  ['somebody by phone', { sipgw: '+49 30 1' }, { sipNumber: '+49 30 1' }],
  ['a recorder', { 'local-recording': '1' }, { isLocalRecorder: true }],
  [
    'what makes no sense is missing',
    {
      'user-info': json({ firstName: { a: 1 }, lastName: 7, key: [], post: null }),
      'participant-info': 'null',
      raisedHand: '5',
      'client-features': json({ ssDraw: null }),
      'local-recording': 'true',
      sipgw: '',
    },
    {},
  ],
  ['nor is what is no JSON', { 'user-info': '{', raisedHand: 'yes' }, {}],
])('%s', (_name, properties, expected) => {
  const participant = new PlayedParticipant('id', properties as Record<string, string>);
  // toStrictEqual fails on keys that hold undefined, so missing values must leave no key at all.
  // No sources are passed, hence 'active'.
  expect(mapToMeldoRtkRemoteParticipant(participant)).toStrictEqual({
    id: 'id',
    displayName: 'id',
    raisedHand: false,
    isLocalRecorder: false,
    connectionStatus: 'active',
    screenShareDrawAccess: 'off',
    ...expected,
  });
});
