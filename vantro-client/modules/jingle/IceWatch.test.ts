/*
 * Runs IceWatch against a connection whose packet count is computed from the fake clock, and an
 * engine that is a bare event target with two states. Calls to NetworkInfo start the watch, and
 * tell() plays the engine's own changes. Each reported state is kept with the milliseconds since
 * connect().
 */
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import { NetworkInfo } from '../connectivity/NetworkInfo';
import { IceWatch } from './IceWatch';

beforeEach(() => jest.useFakeTimers());

/** A connection that works until `silentFrom`, in milliseconds, and again from `silentTo` on. */
function connect({ silentFrom = Infinity, silentTo = Infinity, hasSound = true } = {}) {
  const startedAt = performance.now();
  const now = () => performance.now() - startedAt;
  const engine = Object.assign(new EventTarget(), {
    iceConnectionState: 'connected',
    connectionState: 'connected',
  });
  const connection = {
    peerconnection: engine,
    getStats: async () => {
      // Zero before silentFrom, then growing until silentTo, and constant afterwards. With 100 and
      // 5000 it ends at 4900, so the second packet arrives at 5300 and is seen by the look at
      // 5400.
      const silenceMs = Math.max(0, Math.min(now(), silentTo) - silentFrom);
      // A packet every 400 ms: all are there, but nobody speaks.
      const packetsReceived = 1 + Math.floor((now() - silenceMs) / 400);
      return new Map([['transport', { type: 'transport', packetsReceived }]]);
    },
    getRemoteTracks: () => (hasSound ? [{ isAudioTrack: () => true }] : []),
  };
  const changes: [string, number][] = [];
  const watch = new IceWatch(connection as unknown as TracedPeerConnection, state =>
    changes.push([state, now()]),
  );
  const tell = (states: Partial<typeof engine>) => {
    Object.assign(engine, states);
    engine.dispatchEvent(new Event('iceconnectionstatechange'));
    engine.dispatchEvent(new Event('connectionstatechange'));
  };
  tell({});
  // The call above moves the watch from "new" to "connected"; the tests want only what comes
  // after.
  changes.length = 0;
  return { watch, changes, tell };
}

test.each([
  ['still come', {}, []],
  ['come no more', { silentFrom: 100 }, [['failed', 1000]]],
  [
    'come again',
    { silentFrom: 100, silentTo: 5000 },
    [
      ['failed', 1000],
      ['connected', 5400],
    ],
  ],
  ['came again before the network', { silentFrom: 100, silentTo: 700 }, []],
  ['were never to come', { silentFrom: 0, hasSound: false }, []],
])('after a second without a network, media that %s', async (_name, connection, expected) => {
  // IceWatch looks every 200 ms. Silence is long enough at 600, but the network is back only at
  // 900, so the look at 1000 is the first that may report. With silentTo at 700 the next packet
  // arrives at exactly 1000, just in time.
  const { watch, changes } = connect(connection);
  NetworkInfo.updateNetworkInfo({ isOnline: false });
  await jest.advanceTimersByTimeAsync(900);
  NetworkInfo.updateNetworkInfo({ isOnline: true });
  await jest.advanceTimersByTimeAsync(10_000);
  expect(changes).toEqual(expected);
  watch.close();
});

test('a connection fails once, whoever notices', async () => {
  const { watch, changes, tell } = connect({ silentFrom: 0 });
  NetworkInfo.updateNetworkInfo({ isOnline: true });
  await jest.advanceTimersByTimeAsync(6000);
  // The watch has reported the failure by itself at 600 ms. As long as it hears nothing, it
  // ignores what the engine says.
  tell({ iceConnectionState: 'disconnected', connectionState: 'disconnected' });
  tell({ connectionState: 'failed' });
  expect(changes.map(([state]) => state)).toEqual(['failed']);
  watch.close();
});

test('without a word from the network it is the engine that gives up', () => {
  const { watch, changes, tell } = connect();
  tell({ iceConnectionState: 'disconnected', connectionState: 'disconnected' });
  // The ICE state is still "disconnected" here; the connection state takes precedence over it.
  tell({ connectionState: 'failed' });
  expect(changes.map(([state]) => state)).toEqual(['disconnected', 'failed']);
  watch.close();
});
