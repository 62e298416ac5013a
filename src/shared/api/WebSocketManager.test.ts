/*
 * Runs the socket manager against a fake WebSocket and Jest's fake timers, so reconnecting and the
 * silence check are followed without a network or real waiting. Each fake socket adds itself to a
 * list that is emptied before each test, and the tests play the service by calling the socket's
 * handlers. What the manager sends is parsed back and kept for the assertions.
 */
import { NetworkManager } from './NetworkManager';
import { WebSocketManager } from './WebSocketManager';

class FakeSocket {
  static opened: FakeSocket[] = [];
  readonly sent: Record<string, unknown>[] = [];
  onopen = () => {};
  onmessage = (_message: { data: string }) => {};
  onclose = (_event: { code: number }) => {};
  close = jest.fn();

  constructor() {
    FakeSocket.opened.push(this);
  }
  send(message: string) {
    this.sent.push(JSON.parse(message));
  }
  hear(message: object) {
    this.onmessage({ data: JSON.stringify(message) });
  }
}

beforeEach(() => {
  jest.useFakeTimers();
  FakeSocket.opened = [];
  globalThis.WebSocket = FakeSocket as unknown as typeof WebSocket;
});

test('the pauses between failed tries grow', async () => {
  const manager = new WebSocketManager('wss://meldo.test', 'token', new NetworkManager());
  manager.connect();
  const pauses: number[] = [];
  while (FakeSocket.opened.length < 5) {
    const failedAt = Date.now();
    FakeSocket.opened.at(-1)!.onclose({ code: 1006 });
    // The close has cleared the answer timer, so the manager's next timer is the reconnect, and
    // running it opens the next socket. Five sockets give four pauses.
    await jest.advanceTimersToNextTimerAsync();
    pauses.push(Date.now() - failedAt);
  }
  expect(pauses).toEqual([...pauses].sort((a, b) => a - b));
  expect(pauses[3]).toBeGreaterThan(3 * pauses[0]!);
  manager.dispose();
});

test('a line that fell silent is given up, and what was on its way is sent again', async () => {
  const manager = new WebSocketManager('wss://meldo.test', 'token', new NetworkManager());
  manager.connect();
  const [first] = FakeSocket.opened;
  first!.onopen();
  first!.hear({ authorized: true });
  const subscribed = manager.sendSync('lobby_subscribe_ticket', { ticketId: 'ticket' });

  await jest.advanceTimersByTimeAsync(19_000);
  first!.hear({ event: 'room_events_start' });
  // The push at 19 s restarts the 20 s of silence: the ping goes out at 39 s and has until 49 s to
  // be answered, so at 48 s the first socket still stands.
  await jest.advanceTimersByTimeAsync(29_000);
  expect(first!.sent.map(({ event }) => event)).toEqual([
    undefined,
    'lobby_subscribe_ticket',
    'ping',
  ]);
  expect(FakeSocket.opened).toHaveLength(1);
  // These 2.5 s cover the last second of waiting and the first retry pause.
  await jest.advanceTimersByTimeAsync(2500);
  const [, second] = FakeSocket.opened;
  expect(first!.close).toHaveBeenCalled();
  second!.hear({ authorized: true });
  const [event] = second!.sent;
  expect(event).toMatchObject({ event: 'lobby_subscribe_ticket', data: { ticketId: 'ticket' } });
  second!.hear({ acknowledges: event!.id, isSuccessful: true });
  expect(await subscribed).toEqual({ isSuccessful: true });

  manager.dispose();
  await jest.advanceTimersByTimeAsync(120_000);
  expect(FakeSocket.opened).toHaveLength(2);
});
