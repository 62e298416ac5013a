/*
 * Plays a media session through a running service: two people enter, both are offered a session,
 * and one of them accepts, tries to add sources and then loses the connection. The helpers write
 * the Jingle XML by hand, so that it can hold claims which the service has to refuse or overwrite.
 * The steps build on each other, as the session id from the offer goes into each later request.
 */
import type { Element } from 'ltx';
import { CONFERENCING_NS } from '../../contract/signalling';
import { type RunningService, startService } from '../startService';
import { JINGLE_NS } from './jingle';
import type { TestClient } from './testClient';
import { call, connectPeople } from './testClient';

let service: RunningService;
let connect: Awaited<ReturnType<typeof connectPeople>>;

beforeAll(async () => {
  service = await startService();
  connect = await connectPeople(service.url);
});
afterAll(() => service.close());

const isJingle = (action: string) => (stanza: Element) =>
  stanza.attrs.type === 'set' && stanza.getChild('jingle')?.attrs.action === action;

/**
 * Gives the session id, which the client has to repeat in what it asks of the focus.
 */
async function hearOffer(client: TestClient): Promise<string> {
  const offer = await client.next(isJingle('session-initiate'));
  expect(offer.attrs.from).toBe(`${client.room}/focus`);
  return offer.getChild('jingle')?.attrs.sid;
}

/**
 * The owner is false on purpose: `readSources` ignores it and puts the sender in its place.
 */
const source = (name: string, ssrc: number) =>
  `<description xmlns="urn:xmpp:jingle:apps:rtp:1" media="video">
     <source xmlns="urn:xmpp:jingle:apps:rtp:ssma:0" ssrc="${ssrc}">
       <source-info xmlns="${CONFERENCING_NS}" name="${name}" owner="somebody" videoType="desktop"/>
     </source>
   </description>`;

/**
 * A SHA-256 fingerprint has 32 bytes, hence 32 pairs of hex digits joined by colons.
 */
const transport = `<transport xmlns="urn:xmpp:jingle:transports:ice-udp:1" ufrag="abcd" pwd="${'p'.repeat(24)}">
    <fingerprint xmlns="urn:xmpp:jingle:apps:dtls:0" hash="sha-256" setup="active">${Array(32).fill('AB').join(':')}</fingerprint>
  </transport>`;

const ask = (client: TestClient, action: string, sid: string, content: string) =>
  client.request(
    `<jingle xmlns="${JINGLE_NS}" action="${action}" sid="${sid}">${content}</jingle>`,
    `${client.room}/focus`,
  );

test('sources reach the others under their true owner, and a lost session is offered anew', async () => {
  const [anna, ben] = [await connect('anna'), await connect('ben')];
  await anna.enter();
  await ben.enter();
  await hearOffer(anna);
  const sid = await hearOffer(ben);

  const camera = `<content name="video">${source(`${ben.nickname}-v0`, 11)}${transport}</content>`;
  expect((await ask(ben, 'session-accept', sid, camera)).attrs.type).toBe('result');
  const told = await anna.next(isJingle('session-info'));
  const [description] =
    told.getChild('jingle')?.getChild('sources-added')?.getChildElements() ?? [];
  expect(description?.getChild('source')?.getChild('source-info')?.attrs).toMatchObject({
    name: `${ben.nickname}-v0`,
    owner: ben.nickname,
    videoType: 'desktop',
  });

  const added = (name: string, ssrc: number) =>
    `<sources-added xmlns="${CONFERENCING_NS}">${source(name, ssrc)}</sources-added>`;
  // Ben is the sender, so a name that begins with Anna's nickname fails the check of names.
  const stolen = await ask(ben, 'session-info', sid, added(`${anna.nickname}-v1`, 12));
  expect(stolen.getChild('error')?.getChildText('text')).toMatch('not named after its sender');
  // The next request uses Ben's own name, so that the limit is the only thing left to refuse it.
  const properties = { 'video-limit-reached': 'true' };
  await call(`${service.url}/control/rooms/demo`, 'PATCH', { conference: { properties } });
  const tooMany = await ask(ben, 'session-info', sid, added(`${ben.nickname}-v1`, 12));
  expect(tooMany.getChild('error')?.getChildText('text')).toMatch('Too many');

  // The restart element is what asks for a new session after this one ends.
  const end = `<reason><connectivity-error/></reason><restart xmlns="${CONFERENCING_NS}"/>`;
  await ask(ben, 'session-terminate', sid, end);
  expect((await anna.next(isJingle('session-info'))).toString()).toContain('sources-removed');
  // A new session has a new id; the old one would mean that the first offer was merely repeated.
  expect(await hearOffer(ben)).not.toBe(sid);
  anna.close();
  ben.close();
});
