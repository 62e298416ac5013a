/*
 * Follows a trace from connection to leaving, with a fake socket that records what the statistics
 * server would receive. One test checks that without the option no socket is made; the other
 * checks the order of the entries, that credentials are absent, and that everything is closed at
 * the end.
 */
import { VantroConferenceEvents as Events, XMPPEvents } from '../../events';
import { createConference, createConnection, createSession } from '../../testing/conference';
import { addGlobalTransport, getLogger, removeGlobalTransport } from '../util/logger';
import { RTCStats } from './RTCStats';
import { RTCStatsEvents } from './RTCStatsEvents';

// Lets the poll interval pass at once, and lets the last test count timers left running.
jest.useFakeTimers();

/** The statistics server's side. */
class FakeSocket extends EventTarget {
  /**
   * Replacing the global class takes its constants away too, so the fake brings its own.
   */
  static readonly OPEN = 1;
  static sockets: FakeSocket[] = [];
  readyState = 0;
  readonly received: { type: string; data: unknown }[] = [];

  constructor(readonly address: string) {
    super();
    FakeSocket.sockets.push(this);
  }
  open() {
    this.readyState = FakeSocket.OPEN;
    this.dispatchEvent(new Event('open'));
  }
  send(entry: string) {
    this.received.push(JSON.parse(entry));
  }
  close() {
    this.readyState = 3;
    this.dispatchEvent(new Event('close'));
  }
}

const { WebSocket } = globalThis;
beforeEach(() => {
  FakeSocket.sockets = [];
  globalThis.WebSocket = FakeSocket as unknown as typeof WebSocket;
});
afterEach(() => {
  globalThis.WebSocket = WebSocket;
});

const analytics = { rtcstatsEnabled: true, rtcstatsEndpoint: 'wss://stats.example' };

function connect(options = {}) {
  // The query carries a token and a PIN so that the last test can look for them in what was sent.
  const connection = createConnection({
    serviceUrl: 'wss://service.example/xmpp?sessionToken=t0ken&pinCode=1234',
    ...options,
  });
  jest.spyOn(connection.xmpp, 'connect').mockReturnValue();
  connection.connect();
  return connection;
}

test('nobody is told anything unless the options ask for it', () => {
  createConference({}, connect()).eventEmitter.emit(Events.CONFERENCE_JOINED);
  expect(FakeSocket.sockets).toEqual([]);
  expect(RTCStats.isTraceAvailable()).toBe(false);
});

test('a trace tells how a conference went, and nothing that opens a door', async () => {
  const log = RTCStats.getDefaultLogCollector();
  addGlobalTransport(log);
  const closed = jest.fn();
  RTCStats.events.on(RTCStatsEvents.RTC_STATS_WC_DISCONNECTED, closed);
  const conference = createConference({ analytics }, connect({ analytics, name: 'standup' }));
  const [socket] = FakeSocket.sockets;
  socket!.open();
  conference.eventEmitter.emit(Events.CONFERENCE_JOINED);

  const session = createSession();
  const media = { connectionState: 'connected', getStats: async () => new Map([[1, 'stats']]) };
  Object.assign(session.peerconnection, {
    id: 1,
    peerconnection: Object.assign(new EventTarget(), media),
  });
  conference.eventEmitter.emit(Events._MEDIA_SESSION_STARTED, session);
  // Exactly one default poll interval, hence a single `statistics` entry.
  await jest.advanceTimersByTimeAsync(10_000);
  // Far shorter than the length that triggers a hand-over, so it waits in the collector until the
  // conference is left and arrives as the last entry.
  getLogger('test').warn('Something happened');
  removeGlobalTransport(log);
  const room = conference.room!;
  jest.mocked(room.leave).mockImplementation(async () => {
    room.eventEmitter.emit(XMPPEvents.MUC_LEFT);
  });
  await conference.leave();

  const types = socket!.received.map(({ type }) => type);
  // The first identity comes from the connection, the second from joining. There is one `meeting`
  // because the first conference goes on with the connection's trace.
  expect(types).toEqual(['meeting', 'identity', 'identity', 'created', 'statistics', 'logs']);
  const told = JSON.stringify(socket!.received);
  expect(told).toContain('Something happened');
  expect(told).not.toMatch(/t0ken|1234/);
  // Polling has to end with the conference, or its timer would still be counted here.
  expect(jest.getTimerCount()).toBe(0);
  expect(closed).toHaveBeenCalledTimes(1);
  expect(RTCStats.isTraceAvailable()).toBe(false);
});
