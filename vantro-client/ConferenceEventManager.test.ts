/*
 * Checks what a conference makes of the presences and requests that the signalling service sends.
 * A conference is built on a connection whose requests are answered at once; the tests then feed
 * stanzas in and compare the events that come out. Tests of a refused entry stop at the door,
 * while the others go through `join` first. Covered are failures on entry and later, malformed
 * presences, properties taken back, and muting by the focus.
 */
import { toStanza } from 'strophe.js';
import { CONFERENCING_NS } from '../contract/signalling';
import { VantroConferenceErrors } from './errors';
import { VantroConferenceEvents } from './events';
import { removeGlobalTransport } from './modules/util/logger';
import {
  createConference,
  createConnection,
  occupant,
  receivePresence,
} from './testing/conference';

// Keeps the library's log lines out of the test output.
removeGlobalTransport(console);

/**
 * Status 110 marks a presence as being about the one who receives it; this is what completes our
 * own entry.
 */
const SELF = '<item role="participant"/><status code="110"/>';

/** Somebody at the door of a conference; the test says what the service would. */
function comeToTheDoor() {
  const connection = createConnection();
  // Each request is answered with an empty result, so `join` gets past it without a service.
  jest.spyOn(connection.xmpp, 'sendIq').mockResolvedValue(toStanza('<iq xmlns="jabber:client"/>'));
  const conference = createConference({}, connection);
  const happened: unknown[][] = [];
  // Subscribes to all conference events, so `happened` lists them in order as the key in
  // `VantroConferenceEvents` followed by the arguments.
  for (const [name, event] of Object.entries(VantroConferenceEvents)) {
    conference.on(event, (...details) => happened.push([name, ...details]));
  }
  const receive = (from: string, content: string, type = '') =>
    receivePresence(conference, from, content, type);
  return { conference, happened, me: conference.myUserId()!, receive };
}

async function join() {
  const visit = comeToTheDoor();
  const joined = visit.conference.join();
  // Lets the pending promise steps of `join` run, the answer to its request among them, before our
  // own presence arrives.
  await new Promise(process.nextTick);
  visit.receive(visit.me, muc(SELF));
  await joined;
  return visit;
}

const muc = (content: string) => `<x xmlns="http://jabber.org/protocol/muc#user">${content}</x>`;
/**
 * An error as the room sends it: the standard condition, a more exact one of our own namespace if
 * given, and the text "Why", which has to come out as the reason.
 */
const refusal = (condition: string, detail = '') =>
  `<error><${condition} xmlns="urn:ietf:params:xml:ns:xmpp-stanzas"/>
     ${detail && `<${detail} xmlns="${CONFERENCING_NS}"/>`}<text xmlns="urn:ietf:params:xml:ns:xmpp-stanzas">Why</text>
   </error>`;

// The second row shows that the detail outweighs the condition: "not-authorized" alone asks for a
// password, with "authentication-required" it asks for a login.
test.each([
  ['not-authorized', undefined, VantroConferenceErrors.PASSWORD_REQUIRED],
  ['not-authorized', 'authentication-required', VantroConferenceErrors.AUTHENTICATION_REQUIRED],
  ['not-acceptable', 'display-name-required', VantroConferenceErrors.DISPLAY_NAME_REQUIRED],
  ['registration-required', undefined, VantroConferenceErrors.MEMBERS_ONLY_ERROR],
  ['service-unavailable', undefined, VantroConferenceErrors.CONFERENCE_MAX_USERS],
  ['not-allowed', undefined, VantroConferenceErrors.NOT_ALLOWED_ERROR],
  ['forbidden', undefined, VantroConferenceErrors.CONFERENCE_ACCESS_DENIED],
  ['item-not-found', undefined, VantroConferenceErrors.CONNECTION_ERROR],
])('a room that refuses with %s (%s)', async (condition, detail, code) => {
  const { conference, happened, me, receive } = comeToTheDoor();
  const joined = conference.join();
  await new Promise(process.nextTick);
  receive(me, refusal(condition, detail), 'error');
  // A refusal has to show in two ways: the promise of `join` rejects, and the event tells the
  // listeners.
  await expect(joined).rejects.toMatchObject({ condition });
  expect(happened).toContainEqual(['CONFERENCE_FAILED', code, 'Why']);
});

const failure = `<conference-failure xmlns="${CONFERENCING_NS}" reason="bridge-not-available"/>`;

// Each row names the sender, what his presence contains, and the error and reason expected. The
// last row sends the same failure as the one before it, but from an ordinary participant, and must
// have no effect.
test.each([
  ['ended', 'me', muc('<destroy><reason>Over</reason></destroy>'), 'CONFERENCE_DESTROYED', 'Over'],
  ['shut down', 'me', muc('<status code="332"/>'), 'GRACEFUL_SHUTDOWN', undefined],
  ['closed to us', 'me', muc('<status code="321"/>'), 'CONFERENCE_ACCESS_DENIED', undefined],
  ['left by the focus', 'focus', '', 'FOCUS_LEFT', undefined],
  ['given up by the focus', 'focus', failure, 'VIDEO_BRIDGE_NOT_AVAILABLE', undefined],
  ['given up by anybody else', '1a2b3c4d', failure, undefined, undefined],
] as const)('a conference that is %s', async (_name, who, content, code, reason) => {
  const { happened, me, receive } = await join();
  // The failure comes in a presence of somebody who is still there; the other rows are departures.
  receive(who === 'me' ? me : who, content, content === failure ? '' : 'unavailable');
  const failures = happened.filter(([name]) => name === 'CONFERENCE_FAILED');
  // Comparing the whole list also shows that a failure is reported just once.
  expect(failures).toEqual(
    code ? [[expect.any(String), VantroConferenceErrors[code], reason]] : [],
  );
});

test('what one participant gets wrong costs nobody his place in the list', async () => {
  const { conference, receive } = await join();
  // One presence with many faults: an empty name, sources that are null, a property called
  // `__proto__`, broken JSON and an element without content. Its sender must still be listed,
  // though without a name.
  receive(
    'badbad00',
    `<nick/><SourceInfo>null</SourceInfo><vantro_participant___proto__>1</vantro_participant___proto__>
     <occupant>{</occupant><features>x</features><x xmlns="http://jabber.org/protocol/muc#user"/>`,
  );
  // A second try from the same sender, now with a number and null where source descriptions
  // belong. It must neither throw nor list him twice.
  receive('badbad00', '<SourceInfo>{"nameless":3,"badbad00-v0":null}</SourceInfo>');
  receive('1a2b3c4d', '<nick>Ben</nick><SourceInfo>{"1a2b3c4d-v0":{"muted":true}}</SourceInfo>');
  const names = conference.getParticipants().map(participant => participant.getDisplayName());
  expect(names).toEqual([undefined, 'Ben']);
  const sources = conference.getParticipantById('1a2b3c4d')!.getSources();
  // Ben's source didn't say what kind of video it is, and "camera" is filled in.
  expect(sources.get('video')?.get('1a2b3c4d-v0')).toEqual({ muted: true, videoType: 'camera' });
});

test('a property that somebody takes back is gone', async () => {
  const { conference, happened, receive } = await join();
  receive('1a2b3c4d', '<vantro_participant_raisedHand>up</vantro_participant_raisedHand>');
  // The second presence lacks the element, and that absence is what takes the property back.
  receive('1a2b3c4d', '');
  const participant = conference.getParticipantById('1a2b3c4d')!;
  expect(participant.getProperty('raisedHand')).toBeUndefined();
  // The event carries the old value first and then the new one, here "up" and undefined.
  expect(happened.at(-1)).toEqual([
    'PARTICIPANT_PROPERTY_CHANGED',
    participant,
    'raisedHand',
    'up',
    undefined,
  ]);
});

// Only the focus can mute us, and it can't unmute: the last row asks for that and changes nothing.
test.each([
  ['the focus', 'focus', 'true', true],
  ['somebody who says that he may', '1a2b3c4d', 'true', false],
  ['the focus, to switch it on', 'focus', 'false', false],
])('our microphone obeys %s: %s %s', async (_name, from, muted, isMuted) => {
  const { conference } = await join();
  // The actor is the same participant in all rows, so the result depends on `from` and `muted`
  // alone.
  const request = toStanza(
    `<iq xmlns="jabber:client" type="set" from="${occupant(from)}">
       <mute xmlns="${CONFERENCING_NS}" media="audio" muted="${muted}" actor="${occupant('1a2b3c4d')}"/>
     </iq>`,
  );
  try {
    // A refused request may throw; the test leaves open whether it does and looks at the flag
    // instead.
    conference.room!.handleRequest(request);
  } catch {
    // Refused.
  }
  expect(conference.isMutedByFocus).toBe(isMuted);
});
