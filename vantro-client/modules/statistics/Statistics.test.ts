/*
 * Checks the life of the collectors behind `Statistics`: when they measure, whom their audio
 * levels tell of, and that disposal ends them. Fake peer connections count the calls to `getStats`
 * and record what their remote track emits, while fake timers move the clock. The settings are
 * static, so they are put back after each test.
 */
import { VantroConferenceEvents as Events } from '../../events';
import { createConference, recordEvents } from '../../testing/conference';
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import { setLogLevel } from '../util/logger';
import { Statistics } from './Statistics';

jest.useFakeTimers();
beforeAll(() => setLogLevel('error'));
afterEach(() => Statistics.init({ disableAudioLevels: true, pcStatsInterval: 10_000 }));

/**
 * The few members of a peer connection that these tests need. One report with the level 0.5
 * belongs to the SSRC of its single remote track, so a measurement leads to an event on that
 * track.
 */
const media = (id: number, isP2P = false) => {
  const stats = {
    id: 'IT01A1',
    type: 'inbound-rtp',
    kind: 'audio',
    ssrc: id,
    audioLevel: 0.5,
  };
  const remote = { getSSRC: () => id, eventEmitter: { emit: jest.fn() } };
  return {
    id,
    isP2P,
    getStats: jest.fn(async () => new Map([[stats.id, stats]])),
    getOwner: () => 'bbbbbbbb',
    getLocalSources: () => [],
    getRemoteTracks: () => [remote],
    remote,
  };
};
const asPeerConnection = (fake: ReturnType<typeof media>) =>
  fake as unknown as TracedPeerConnection;

test('each peer connection is measured once, at the pace that the app asked for', async () => {
  Statistics.init({ disableAudioLevels: true, pcStatsInterval: 20_000 });
  const { statistics } = createConference();
  const first = media(1);
  const second = media(2);
  // The first connection is started twice on purpose: the second start has to replace the first
  // collector, or its calls would double.
  for (const one of [first, first, second]) statistics.startRemoteStats(asPeerConnection(one));
  await jest.advanceTimersByTimeAsync(20_000);
  statistics.stopRemoteStats(asPeerConnection(second));
  await jest.advanceTimersByTimeAsync(20_000);
  // Over 40 seconds at a pace of 20, the first is measured twice. The second is stopped after 20
  // seconds and stays at one.
  expect([first, second].map(({ getStats }) => getStats.mock.calls.length)).toEqual([2, 1]);
});

test.each([
  ['whoever speaks', ['bbbbbbbb'], [0.5, 0.5]],
  ['nobody whom the bridge doesn’t name', ['cccccccc'], [undefined, 0.5]],
])('audio levels tell of %s', async (_name, speakers, levels) => {
  Statistics.init({ audioLevelsInterval: 300 });
  const { statistics } = createConference();
  // The second connection is peer to peer and isn't given the speaker list, so its level is
  // expected in both cases.
  const connections = [media(1), media(2, true)];
  for (const one of connections) statistics.startRemoteStats(asPeerConnection(one));
  statistics.setSpeakerList(speakers);
  await jest.advanceTimersByTimeAsync(300);
  // Takes the second argument of the first `emit`; a track that was never told anything yields
  // undefined.
  expect(connections.map(({ remote }) => remote.eventEmitter.emit.mock.calls[0]?.[1])).toEqual(
    levels,
  );
});

test('without audio levels nobody listens to them', () => {
  const { statistics } = createConference();
  statistics.addAudioLevelListener(() => {});
  // Audio levels are off here, so the listener was dropped rather than registered.
  expect(statistics.eventEmitter.listenerCount('statistics.audio_level')).toBe(0);
});

test('a listener that fails at the end keeps nothing running', () => {
  const conference = createConference();
  const { statistics } = conference;
  const events = recordEvents(conference, Events.BEFORE_STATISTICS_DISPOSED);
  statistics.startRemoteStats(asPeerConnection(media(1)));
  statistics.addBeforeDisposedListener(() => {
    // With audio levels off a collector runs one timer, and it is still running while the
    // listeners hear of the end.
    expect(jest.getTimerCount()).toBe(1);
    throw new Error('no');
  });
  // The error reaches the caller, yet the checks below find the timer and the instance gone.
  expect(() => statistics.dispose()).toThrow('no');
  expect(events).toHaveLength(1);
  expect(jest.getTimerCount()).toBe(0);
  expect(Statistics.instances.has(statistics)).toBe(false);
});
