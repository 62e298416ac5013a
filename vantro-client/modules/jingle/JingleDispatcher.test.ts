/*
 * Sends Jingle IQs to a JingleDispatcher over a fake XMPP connection and records the calls it
 * announces as incoming or ended. The IQs go straight into the handler that the dispatcher
 * registers, so a refusal reaches the test as an exception. A separate test checks which ICE
 * server URLs are read from a list of services.
 */
import { parseXml } from '../../testing/conference';
import { XMPPEvents } from '../../events';
import { ListenerBase } from '../util/ListenerBase';
import type { XmppConnection } from '../xmpp/XmppConnection';
import { JingleDispatcher } from './JingleDispatcher';
import type { JingleMediaSession } from './JingleMediaSession';
import { readIceServers } from './iceServers';

const focus = 'standup@rooms.example/focus';
const bridge = '<bridge-session/>';

function createDispatcher() {
  const xmpp = Object.assign(new ListenerBase(), {
    addIqHandler: (_namespace: string, handler: (iq: Element) => void) => (receive = handler),
    sendIq: jest.fn().mockResolvedValue(undefined),
  });
  // Assigned when the dispatcher registers its handler, so send() works only after the dispatcher
  // has been constructed.
  let receive: (iq: Element) => void;
  const events: [name: string, session: JingleMediaSession, ...details: unknown[]][] = [];
  for (const name of [XMPPEvents.CALL_INCOMING, XMPPEvents.CALL_ENDED]) {
    xmpp.on(name, (session, ...details) => events.push([name, session, ...details]));
  }
  new JingleDispatcher(xmpp as unknown as XmppConnection);
  return {
    events,
    // The sid is the same in every IQ, so only the sender tells two sessions apart.
    send: (from: string, action: string, content = '') =>
      receive(
        parseXml(`<iq from="${from}"><jingle sid="1" action="${action}">${content}</jingle></iq>`),
      ),
  };
}

test('a session belongs to the one who offered it', () => {
  const { events, send } = createDispatcher();
  send(focus, 'session-initiate', bridge);
  expect(events[0]![1]).toMatchObject({ remoteJid: focus, isP2P: false });

  const stranger = 'standup@rooms.example/bbbbbbbb';
  // With the sid in use by the focus, a stranger can neither end that session nor offer one of his
  // own, and neither attempt may emit an event.
  expect(() => send(stranger, 'session-terminate')).toThrow('item-not-found');
  expect(() => send(stranger, 'session-initiate')).toThrow('conflict');
  expect(events).toHaveLength(1);

  const reason = '<reason><success/><text>restart</text></reason>';
  send(focus, 'session-terminate', reason);
  // Skips the event's name and the session, leaving the reason's element name and its text.
  expect(events[1]!.slice(2)).toEqual(['success', 'restart']);
  expect(() => send(focus, 'session-terminate')).toThrow('item-not-found');
  // The sid is free once its session has ended, so the offer refused before is now accepted. It
  // carries no bridge-session and counts as P2P.
  send(stranger, 'session-initiate');
  expect(events[2]![1]).toMatchObject({ remoteJid: stranger, isP2P: true });
});

// Without UDP only the turn entry goes, while stun stays. A missing port is left out of the URL,
// and the ftp service never appears.
test.each([
  [true, ['stun:a:1', 'turn:b?transport=udp', 'turns:b:443?transport=tcp']],
  [false, ['stun:a:1', 'turns:b:443?transport=tcp']],
])('relays, over UDP: %s', (useTurnUdp, urls) => {
  const answer = parseXml(`<iq><services>
    <service type="stun" host="a" port="1"/>
    <service type="turn" host="b" transport="udp" username="u" password="p"/>
    <service type="turns" host="b" port="443" transport="tcp" username="u" password="p"/>
    <service type="ftp" host="c"/>
  </services></iq>`);
  expect(readIceServers(answer, useTurnUdp).map(server => server.urls)).toEqual(urls);
});
