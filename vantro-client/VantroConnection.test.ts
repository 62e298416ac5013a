/*
 * Runs VantroConnection against a locally started service, with a small TCP relay between the two
 * that the tests can cut. Service and relay start once, in beforeAll, and are shared by the tests;
 * `ends` gathers the sockets of the relayed connections, so that a test can stall or destroy them.
 * Calls to the service's control addresses go straight to it, past the relay, and so still work
 * when the line is dead.
 */
import './testing/trustLocalService';
import { once } from 'node:events';
import type { AddressInfo, Socket } from 'node:net';
import { connect, createServer } from 'node:net';
import { inspect } from 'node:util';
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../contract/signalling';
import { call } from '../local-service/conference/testClient';
import type { RunningService } from '../local-service/startService';
import { startService } from '../local-service/startService';
import { VantroConnection } from './VantroConnection';
import { VantroConnectionErrors } from './errors';
import { VantroConnectionEvents } from './events';
import type { LogLevel } from './modules/util/logger';
import { addGlobalTransport, removeGlobalTransport, setLogLevel } from './modules/util/logger';

removeGlobalTransport(console);

/** A line to the service that can be cut. */
const line = createServer(socket => {
  // `service` and `ends` are declared further down, which works because this callback runs when a
  // socket comes in, after both have their values.
  const { port } = new URL(service.url);
  const onward = connect(Number(port), '127.0.0.1');
  socket.pipe(onward).pipe(socket);
  ends.push(socket, onward);
  // Node throws an 'error' event that has no listener, and a cut can well cause one; here it must
  // not end the test run.
  for (const end of [socket, onward]) end.on('error', () => undefined);
});
const ends: Socket[] = [];
let service: RunningService;

beforeAll(async () => {
  service = await startService();
  line.listen(0, '127.0.0.1');
  await once(line, 'listening');
});
afterAll(async () => {
  for (const end of ends) end.destroy();
  line.close();
  await service.close();
});

async function connectAnna() {
  const { people } = (await call(`${service.url}/control/directory`)) as {
    people: { name: string; sessionToken: string }[];
  };
  const { sessionToken } = people.find(({ name }) => name === 'anna')!;
  const { port } = line.address() as AddressInfo;
  const connection = new VantroConnection(undefined, sessionToken, {
    serviceUrl: `wss://127.0.0.1:${port}${SIGNALLING_PATH}?room=demo-main`,
    hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
    xmppPing: { interval: 100, timeout: 80, threshold: 2 },
  });
  const established = happens(connection, VantroConnectionEvents.CONNECTION_ESTABLISHED);
  connection.connect();
  await established;
  return connection;
}

/**
 * Settles with the details of the first such event and ignores later ones. It doesn't reject, so
 * an event that stays away shows as a test timeout.
 */
function happens(connection: VantroConnection, event: string) {
  return new Promise<unknown[]>(resolve =>
    connection.addEventListener(event, (...details) => resolve(details)),
  );
}

// unpipe() and pause() stop the bytes but leave the sockets open, so neither side is told that the
// line is dead; destroy() closes them.
test.each([
  ['without a word', () => ends.forEach(end => end.unpipe().pause())],
  ['openly', () => ends.forEach(end => end.destroy())],
])('a line that is cut %s costs nobody his place in the room', async (_name, cut) => {
  const connection = await connectAnna();
  const failed = jest.fn();
  connection.addEventListener(VantroConnectionEvents.CONNECTION_FAILED, failed);
  const conference = connection.initVantroConference('demo-main', {});
  await conference.join();
  const presences = async () => {
    const entries = await call(`${service.url}/control/journal?kind=presence`);
    return (entries as { type: string; elements: { nick?: string } }[]).map(
      ({ type, elements }) => elements.nick ?? type,
    );
  };
  const before = (await presences()).length;

  cut();
  // On the dead line, perhaps while there is none, and on the new one.
  for (const name of ['Anna', 'Anna B', 'Anna C']) {
    conference.setDisplayName(name);
    // The names go out at about 0, 150 and 300 ms after the cut, while the pings are set to an
    // interval of 100.
    await new Promise(resolve => setTimeout(resolve, 150));
  }
  await connection.xmpp.ping(5000);
  // Equality demands each name once and in this order: a lost or repeated one fails, and so does
  // an extra presence from leaving or joining again.
  expect((await presences()).slice(before)).toEqual(['Anna', 'Anna B', 'Anna C']);
  expect(failed).not.toHaveBeenCalled();
  await conference.dispose();
});

test('a session that the service gives up is reported', async () => {
  const connection = await connectAnna();
  const conference = connection.initVantroConference('demo-main', {});
  await conference.join();
  const failed = happens(connection, VantroConnectionEvents.CONNECTION_FAILED);
  const disconnected = happens(connection, VantroConnectionEvents.CONNECTION_DISCONNECTED);
  // The line goes silent first, so the client can't learn of the drop over its old sockets; the
  // request below takes the direct way to the service.
  ends.forEach(end => end.unpipe().pause());
  await call(`${service.url}/control/drop`, 'POST', { user: 'anna', socket: 'signalling' });
  const [code, message] = await failed;
  expect(code).toBe(VantroConnectionErrors.CONNECTION_DROPPED_ERROR);
  expect(await disconnected).toEqual([message]);
  await conference.dispose();
});

test('a connection in use outlives its pings, and its end says nothing', async () => {
  const connection = await connectAnna();
  const failed = jest.fn();
  connection.addEventListener(VantroConnectionEvents.CONNECTION_FAILED, failed);
  await new Promise(resolve => setTimeout(resolve, 500));
  const disconnected = happens(connection, VantroConnectionEvents.CONNECTION_DISCONNECTED);
  await connection.disconnect();
  expect(await disconnected).toEqual([]);
  expect(failed).not.toHaveBeenCalled();
});

// The addresses are functions because the table is built before beforeAll has set `service`.
// Replacing the first 'http' also turns https into wss.
test.each([
  ['refused', () => service.url.replace('http', 'ws')],
  ['impossible', () => 'wss://127.0.0.1:1'],
])('a login that is %s leaves no secrets in the log', async (_name, address) => {
  const lines: unknown[][] = [];
  const levels: LogLevel[] = ['trace', 'debug', 'info', 'log', 'warn', 'error'];
  const record = (...line: unknown[]) => void lines.push(line);
  addGlobalTransport(Object.fromEntries(levels.map(level => [level, record])));
  for (const level of levels) jest.spyOn(console, level).mockImplementation(record);
  setLogLevel('trace');

  const secrets = ['token-of-anna', '4711', 'ticket-of-anna'];
  const [token, pinCode, ticketId] = secrets;
  const connection = new VantroConnection(undefined, token, {
    serviceUrl: `${address()}${SIGNALLING_PATH}?sessionToken=${token}&pinCode=${pinCode}&ticketId=${ticketId}`,
    hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
  });
  const failed = happens(connection, VantroConnectionEvents.CONNECTION_FAILED);
  connection.connect();
  await failed;
  expect(lines.length).toBeGreaterThan(0);
  // Without `depth: null` inspect stops at its default nesting depth and writes deeper objects as
  // a placeholder, so a secret inside them would go unseen.
  const written = inspect([lines, connection.getLogs()], { depth: null });
  for (const secret of secrets) expect(written).not.toContain(secret);
});
