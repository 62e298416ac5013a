/*
 * Checks the signalling of a running service from outside, with clients on real sockets: who may
 * enter, what the others see of him, what a moderator may do, and how sessions and conferences
 * end. The tests share one service and mostly the same room, so they close their clients when done
 * and put a changed room setting back. Several clients make false claims about themselves, and the
 * tests look at what the service passes on instead.
 */
import type { Element } from 'ltx';
import { CONFERENCING_NS } from '../../contract/signalling';
import { type RunningService, startService } from '../startService';
import { NS } from './stanzas';
import { type TestClient, call, conditionOf, connectPeople } from './testClient';

let service: RunningService;
let connect: Awaited<ReturnType<typeof connectPeople>>;

beforeAll(async () => {
  service = await startService();
  connect = await connectPeople(service.url);
});
afterAll(() => service.close());

/**
 * Fits whatever comes from that client's address in the room, presences and messages alike, so
 * tests add a check of the type where it matters.
 */
const isFrom = (client: TestClient) => (stanza: Element) =>
  stanza.attrs.from === `${client.room}/${client.nickname}`;

test('a wrong session token is refused', async () => {
  // No such person is in the directory, so `connectPeople` sends a made-up token, and the
  // refusal's condition becomes the error's message.
  await expect(connect('nobody')).rejects.toThrow('not-authorized');
});

// The last column is the condition of the refusal; undefined stands for being let in, as the own
// presence has no error in it.
test.each([
  ['a missing PIN', 'ben', 'secured-main', {}, 'not-authorized'],
  ['a wrong PIN', 'ben', 'secured-main', { pinCode: '4321' }, 'not-authorized'],
  ['the right PIN', 'ben', 'secured-main', { pinCode: '1234' }, undefined],
  ['an unknown ticket', 'ben', 'lobby-main', { ticketId: 'made-up' }, 'registration-required'],
  ['a moderator without a ticket', 'anna', 'lobby-main', {}, undefined],
  ['an unknown room', 'ben', 'nowhere', {}, 'item-not-found'],
])('entering with %s', async (_name, user, conferenceId, query, condition) => {
  const client = await connect(user, conferenceId, query);
  expect(conditionOf(await client.enter())).toBe(condition);
  client.close();
});

test.each([
  ['forbidden', '<forbidden'],
  ['display-name-required', '<display-name-required'],
])('a room can refuse everybody as %s', async (refuseEntry, told) => {
  const room = `${service.url}/control/rooms/demo`;
  await call(room, 'PATCH', { refuseEntry });
  const ben = await connect('ben');
  // Searches the whole text because `conditionOf` sees only the first child of the error, while a
  // condition of the service's own may stand after the standard one.
  expect((await ben.enter()).toString()).toContain(told);
  // The room outlives the test, so without this the later ones couldn't enter it.
  await call(room, 'PATCH', { refuseEntry: null });
  ben.close();
});

test('people in a room see and hear each other under their true names', async () => {
  const anna = await connect('anna');
  const ben = await connect('ben');
  await anna.enter(`<nick xmlns="${NS.nick}">Anna</nick>`);
  // Ben claims to be a moderator and an owner in his own presence.
  await ben.enter(
    `<nick xmlns="${NS.nick}">Ben</nick>
     <x xmlns="${NS.mucUser}"><item role="moderator" affiliation="owner"/></x>`,
  );

  const benAppears = await anna.next(isFrom(ben));
  expect(benAppears.getChildText('nick')).toBe('Ben');
  // A single element with the role of a participant shows that Ben's claim was replaced and not
  // passed on beside the true one.
  expect(benAppears.getChildren('x', NS.mucUser)).toHaveLength(1);
  expect(benAppears.getChild('x', NS.mucUser)?.getChild('item')?.attrs.role).toBe('participant');

  // Sent under Anna's address, yet it has to arrive under Ben's.
  ben.send(
    `<message type="groupchat" to="${ben.room}" from="${anna.room}/${anna.nickname}">
       <json-message>{"type":"hello"}</json-message>
     </message>`,
  );
  const message = await anna.next(({ name }) => name === 'message');
  expect(message.attrs.from).toBe(`${ben.room}/${ben.nickname}`);

  // Ben sends no farewell: closing the socket has to be enough for the others to see him leave.
  ben.close();
  expect((await anna.next(isFrom(ben))).attrs.type).toBe('unavailable');
  anna.close();
});

test('only a moderator mutes and kicks others', async () => {
  const anna = await connect('anna');
  const ben = await connect('ben');
  await anna.enter();
  await ben.enter();
  // The actor is false here too, and the service must name the real one.
  const mute = (target: TestClient) =>
    `<mute xmlns="${CONFERENCING_NS}" who="${target.room}/${target.nickname}" media="audio"
       muted="true" actor="somebody else"/>`;
  const kick = (target: TestClient) =>
    `<query xmlns="${NS.mucAdmin}"><item nick="${target.nickname}" role="none">
       <reason>Bye</reason></item></query>`;

  // Ben tries first, while both are present, so that the refusal can only come from his role.
  expect(conditionOf(await ben.request(mute(anna), `${ben.room}/focus`))).toBe('forbidden');
  expect(conditionOf(await ben.request(kick(anna), ben.room))).toBe('forbidden');

  expect((await anna.request(mute(ben), `${anna.room}/focus`)).attrs.type).toBe('result');
  const muted = await ben.next(stanza => !!stanza.getChild('mute', CONFERENCING_NS));
  expect(muted.attrs.from).toBe(`${ben.room}/focus`);
  expect(muted.getChild('mute')?.attrs.actor).toBe(`${anna.room}/${anna.nickname}`);

  await anna.request(kick(ben), anna.room);
  const kicked = await ben.next(isFrom(ben));
  // Among the status codes of multi-user chat, 307 tells of a kick and 110 marks a presence as the
  // receiver's own. The order counts, since the lists are compared as a whole.
  const codes = kicked
    .getChild('x')
    ?.getChildren('status')
    .map(({ attrs }) => attrs.code);
  expect([kicked.attrs.type, codes]).toEqual(['unavailable', ['307', '110']]);
  anna.close();
  ben.close();
});

test('whoever comes back from elsewhere takes the place of his earlier session', async () => {
  // The same person twice, but each client draws a nickname of its own, so the room can tell the
  // two apart.
  const [earlier, later] = [await connect('ben'), await connect('ben')];
  await earlier.enter();
  const own = await later.enter(`<replace-session xmlns="${CONFERENCING_NS}"/>`);
  expect(own.getChild('replaces')).toBeDefined();
  // Both ends are told: the new session that it replaces one, and the old one, in its last
  // presence, that it was replaced.
  const last = await earlier.next(
    stanza => isFrom(earlier)(stanza) && stanza.attrs.type === 'unavailable',
  );
  expect(last.getChild('replaced')).toBeDefined();
  earlier.close();
  later.close();
});

// The expected pieces are compared as text, so the order of attributes matters, as in the one with
// `type` before `from`.
test.each([
  ['ended', '<destroy>'],
  ['shut-down', '<status code="332"/>'],
  ['focus-left', 'type="unavailable" from="demo-main@conference.meldo.local/focus"'],
  ['bridge-not-available', 'reason="bridge-not-available"'],
])('a conference that is %s tells everybody so', async (end, told) => {
  const ben = await connect('ben');
  await ben.enter();
  await call(`${service.url}/control/rooms/demo`, 'PATCH', { conference: { end } });
  // Earlier presences that lack the text are skipped; if none ever has it, the wait lasts until
  // the test times out.
  await ben.next(stanza => stanza.is('presence') && stanza.toString().includes(told));
  ben.close();
});

test('scripted people come, change and go', async () => {
  const ben = await connect('ben');
  await ben.enter();
  const people = `${service.url}/control/people`;
  // The answer is a list of ids, and an id serves as the nickname in the room as well as in the
  // control address.
  const [id] = (await call(people, 'POST', { room: 'demo', name: 'Eva' })) as [string];
  const isEva = ({ attrs }: Element) => attrs.from === `${ben.room}/${id}`;
  expect((await ben.next(isEva)).getChildText('nick')).toBe('Eva');
  await call(`${people}/${id}`, 'PATCH', { properties: { raisedHand: { handRaised: true } } });
  // A changed property arrives as a presence with a child element whose text is the value in JSON.
  const raised = await ben.next(isEva);
  expect(raised.getChildText('vantro_participant_raisedHand')).toBe('{"handRaised":true}');
  await call(`${people}/${id}`, 'DELETE');
  expect((await ben.next(isEva)).attrs.type).toBe('unavailable');
  ben.close();
});

test('what no client should send ends its own stream at most', async () => {
  const anna = await connect('anna');
  await anna.enter();
  // Connected before the bad frames are sent, so that its answer at the end shows that they did no
  // harm to other streams.
  const other = await connect('ben');
  for (const frame of ['<presence', '<iq type="set"/>', '', '<message to="@/"/>', '\u0000']) {
    // A new client for each frame, since the one before may have lost its stream.
    const client = await connect('ben');
    client.send(frame);
    client.close();
  }
  // Without an address the ping goes to the server itself, so this client needn't enter a room.
  const answer = await other.request(`<ping xmlns="${NS.ping}"/>`, '', 'get');
  expect(answer.attrs.type).toBe('result');
  anna.close();
  other.close();
});
