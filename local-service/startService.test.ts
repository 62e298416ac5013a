/*
 * Starts the service once for all the tests here, on a free port, and calls it over HTTP and
 * WebSocket as a client would; the envelope reader is tested directly. Nothing resets the service
 * between tests, so journal entries and faults left by one are still there for the next.
 */
import WebSocket from 'ws';
import { SYSTEM_SOCKET_PATH } from '../contract/systemSocket';
import { call } from './conference/testClient';
import { readEnvelope } from './crashReports';
import { startService, type RunningService } from './startService';

let service: RunningService;
beforeAll(async () => {
  service = await startService();
});
afterAll(() => service.close());

test('a fault hits the calls it names, as often as it says', async () => {
  await call(`${service.url}/control/faults`, 'POST', {
    method: 'PUT',
    path: '/roomtickets/*',
    status: 503,
    times: 2,
  });
  // The GET doesn't match the fault's method, the first two PUTs use up its two hits, and the
  // third goes through to the API: hence 404, 503, 503, 401.
  for (const method of ['GET', 'PUT', 'PUT', 'PUT']) {
    await call(`${service.url}/api/roomtickets/lobby?a=1`, method);
  }
  const seen = (await call(`${service.url}/control/journal?kind=request`)) as { status: number }[];
  expect(seen.map(({ status }) => status)).toEqual([404, 503, 503, 401]);
});

test('an envelope is taken apart by the length of its items, or by lines without one', () => {
  // The line breaks inside show that the length decides where the item ends. `ë` takes two bytes
  // in UTF-8, so a length counted in characters would fall one short.
  const state = '{\n"name": "Zoë"\n}';
  const envelope = [
    '{"event_id":"1"}',
    `{"type":"attachment","length":${Buffer.byteLength(state)}}`,
    state,
    '{"type":"event"}',
    '{"message":"It broke"}',
  ].join('\n');
  expect(readEnvelope(Buffer.from(envelope))).toEqual({
    header: { event_id: '1' },
    items: [
      { type: 'attachment', payload: { name: 'Zoë' } },
      { type: 'event', payload: { message: 'It broke' } },
    ],
  });
});

test.each([
  ['an address that is none', '//', ''],
  ['a message that is no JSON', SYSTEM_SOCKET_PATH, '{'],
  ['a message that is no record', SYSTEM_SOCKET_PATH, 'null'],
])('%s costs only its own socket', async (_name, path, message) => {
  const address = service.url.replace('http', 'ws') + path;
  const socket = new WebSocket(address, { rejectUnauthorized: false });
  socket.on('open', () => socket.send(message)).on('error', () => undefined);
  await new Promise(resolve => socket.on('close', resolve));
  expect(await call(`${service.url}/control/directory`)).toHaveProperty('people');
});
