/*
 * Checks a conference object's visible behaviour: which names are accepted, how our id in the room
 * is chosen, which last-N values are taken, when presence is sent, how a broadcast is shaped and
 * when the start-muted policy changes. The helpers in `testing/conference` build the conference,
 * and spies on its room count or capture what would be sent. Most cases are tables whose last
 * column is either a result or the text of an error.
 */
import { VantroConference } from './VantroConference';
import { createConference, createConnection } from './testing/conference';
import { VantroConferenceEvents as Events } from './events';
import { setLogLevel } from './modules/util/logger';

beforeAll(() => setLogLevel('error'));

test.each([
  ['', 'Invalid conference name'],
  ['Standup', 'Invalid conference name'],
  ['standup', 'A conference with the same name has already been created!'],
])('a conference can’t be made with the name "%s"', (name, message) => {
  // The first conference takes the name `standup` on this connection, which the third row then
  // runs into. The first two rows fail earlier, at the check of the name itself.
  const connection = createConnection();
  createConference({}, connection);
  jest.spyOn(console, 'error').mockImplementation();
  expect(() => connection.initVantroConference(name, {})).toThrow(message);
});

test.each([
  ['1A2b3c4d-0000-4000@example/client', false, '1a2b3c4d'],
  ['1a2b3c4@example', false, undefined],
  ['1a2b3c4d.example', false, undefined],
  ['1a2b3c4d@example', true, undefined],
])('our name in the room, from %s', (jid, isRandom, expected) => {
  const name = VantroConference.resourceCreator(jid, isRandom);
  expect(name).toMatch(/^[0-9a-f]{8}$/);
  // `expected` counts here just as defined or not: the id must equal the first eight characters of
  // the JID in the first row and differ from them in the others.
  expect(name === jid.slice(0, 8).toLowerCase()).toBe(expected !== undefined);
});

test.each([
  [0, 0],
  [-1, -1],
  ['5', 5],
  ['0', 'Invalid value for lastN: 0'],
  ['many', 'Invalid value for lastN: many'],
  [-2, 'lastN cannot be smaller than -1'],
])('last-N of %j', (value, expected) => {
  const conference = createConference({ startLastN: 6 });
  expect(conference.getLastN()).toBe(6);
  if (typeof expected === 'string') {
    expect(() => conference.setLastN(value)).toThrow(expected);
    // A refused value must leave the earlier 6 in force.
    expect(conference.getLastN()).toBe(6);
  } else {
    conference.setLastN(value);
    expect(conference.getLastN()).toBe(expected);
  }
});

test('presence goes out when something in it changed', () => {
  const conference = createConference();
  const sendPresence = jest.mocked(conference.room!.sendPresence);
  const sent = (change: () => void) => {
    // Clearing first makes the count cover this one change and nothing sent before it.
    sendPresence.mockClear();
    change();
    return sendPresence.mock.calls.length;
  };
  expect(sent(() => conference.setDisplayName(''))).toBe(0);
  expect(sent(() => conference.setDisplayName('Anna'))).toBe(1);
  expect(sent(() => conference.setDisplayName('Anna'))).toBe(0);
  expect(sent(() => conference.setLocalParticipantProperty('hand', 'up'))).toBe(1);
  expect(sent(() => conference.setLocalParticipantProperty('hand', 'up'))).toBe(0);
  expect(sent(() => conference.removeLocalParticipantProperty('hand'))).toBe(1);
  expect(conference.getLocalParticipantProperty('hand')).toBeUndefined();
});

test.each([
  ['an object', { draw: 1 }, ['{"draw":1,"type":""}', 'json-message']],
  ['a text', 'hello', ['hello', 'body']],
  ['a number', 7, undefined],
])('%s as a message to everybody', (_name, message, expected) => {
  const conference = createConference();
  const send = jest.spyOn(conference.room!, 'sendMessage').mockReturnValue();
  jest.spyOn(console, 'error').mockImplementation();
  conference.sendMessage(message);
  // For the number nothing is sent, so there is no first call and both sides are undefined.
  expect(send.mock.calls[0]).toEqual(expected);
});

test('whoever comes to many people is to start muted', () => {
  const conference = createConference({ startAudioMuted: 2 });
  const policies: unknown[] = [];
  // The conference keeps one policy object and may alter it later, so each report is copied. Three
  // arrivals must give a single report.
  conference.on(Events.START_MUTED_POLICY_CHANGED, policy => policies.push({ ...policy }));
  for (const id of ['aaaaaaaa', 'bbbbbbbb', 'cccccccc']) {
    conference.onMemberJoined(`standup@rooms.example/${id}`, id, 'participant', false);
  }
  expect(policies).toEqual([{ audio: true, video: false }]);
});
