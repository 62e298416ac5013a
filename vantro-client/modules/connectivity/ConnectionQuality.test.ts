/*
 * Checks how connection quality is scored, limited after an interruption, and exchanged with other
 * participants. Each test builds a conference with connect, feeds it made-up statistics through
 * measure and session events through tell, and reads the score or the messages that result. Time
 * is faked, and scores depend on how long the connection and the video have lasted, so the order
 * of adding tracks, advancing the clock and measuring matters.
 */
import {
  ConnectionQualityEvents,
  VantroConferenceEvents as Events,
  RTCEvents,
  XMPPEvents,
} from '../../events';
import { createConference, createSession, createTrack, occupant } from '../../testing/conference';
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import { StatisticsEvents } from '../statistics/StatisticsEvents';
import { setLogLevel } from '../util/logger';

// Time moves only through seconds(), so limits such as exactly 10 s can be hit.
jest.useFakeTimers();
beforeAll(() => setLogLevel('error'));

const { LOCAL_STATS_UPDATED, REMOTE_STATS_UPDATED } = ConnectionQualityEvents;
const seconds = (count: number) => jest.advanceTimersByTime(count * 1000);

/** In a conference with the bridge; the test says what is measured. */
function connect(peerconnection: Partial<TracedPeerConnection> = {}) {
  const conference = createConference();
  const session = createSession();
  Object.assign(session.peerconnection, {
    isP2P: false,
    doesTrueSimulcast: () => false,
    getTargetVideoBitrates: () => ({ high: 4_000_000, standard: 400_000, low: 100_000 }),
    ...peerconnection,
  });
  conference.vorlixJingleSession = session;
  const tell = (event: string, ...details: unknown[]) =>
    conference.room!.eventEmitter.emit(event, session, ...details);
  // Starts the clock for the connection; without it a camera would be scored by loss alone.
  tell(XMPPEvents.ICE_CONNECTION_STATE_CHANGED, 'connected');
  const shared = jest.spyOn(conference.rtc, 'sendEndpointStatsMessage').mockReturnValue();
  // Each call is one statistics report. Repeated calls in a test also meet the limit on how fast a
  // score may rise.
  const measure = ({ loss = 0, upload = 0, download }: Record<string, number> = {}) => {
    conference.statistics.eventEmitter.emit(
      StatisticsEvents.CONNECTION_STATS,
      session.peerconnection,
      {
        packetLoss: { upload: loss },
        bitrate: { upload },
        bandwidth: { download },
        transport: [{ rtt: 40 }],
      },
    );
    return conference.connectionQuality.getStats().connectionQuality;
  };
  return { conference, measure, shared, tell };
}

test.each([
  [0, 100],
  [2, 100],
  [2.5, 70],
  [6, 50],
  [8, 30],
  [12, 10],
  [12.1, 0],
])('without a camera, %f %% of loss gives %i', (loss, score) => {
  // Without a track only loss counts, and the first limit that is not exceeded decides: 2.5 is
  // over 2 but within 4, so 70. Past 12 nothing matches and the score is 0.
  expect(connect().measure({ loss })).toBe(score);
});

const simulcast = {
  doesTrueSimulcast: () => true,
  getTargetVideoBitrates: () => ({ high: 1_750_000, standard: 400_000, low: 100_000 }),
};
/**
 * Sending 0 of a target of 0 is NaN, which must count as 100.
 */
const nothingToReach = { getTargetVideoBitrates: () => ({ high: 0, standard: 0, low: 0 }) };

test.each([
  ['at first, whatever is sent', 10, { upload: 1 }, {}, 100],
  ['at first, with heavy loss', 10, { upload: 1, loss: 10 }, {}, 30],
  ['against what a sender works up to', 11, { upload: 863.57 }, {}, 50],
  ['against what is enough for anybody', 62, { upload: 1250 }, {}, 50],
  ['against all sizes that are sent', 62, { upload: 1125 }, simulcast, 50],
  ['never above the best', 62, { upload: 9000 }, {}, 100],
  ['with nothing to reach', 62, { upload: 0 }, nothingToReach, 100],
])('a camera’s bitrate counts %s', async (_name, after, report, peerconnection, score) => {
  const { conference, measure } = connect(peerconnection);
  // The video has to be there before the clock moves, since its age is counted from when it was
  // added.
  await conference.addTrack(createTrack('video', 'camera'));
  seconds(after);
  expect(measure(report)).toBeCloseTo(score, 1);
});

test('a shared screen stands still at times, so only its loss counts', async () => {
  const { conference, measure } = connect();
  await conference.addTrack(createTrack('video', 'desktop'));
  seconds(62);
  // As a camera, 1 kbit/s would score almost 0; as a screen, a loss of 3 falls under the limit of
  // 4 and gives 70.
  expect(measure({ upload: 1, loss: 3 })).toBe(70);
});

test('an interruption costs everything, and trust comes back slowly', () => {
  const { conference, measure, shared, tell } = connect();
  const reported: number[] = [];
  conference.on(LOCAL_STATS_UPDATED, stats => reported.push(stats.connectionQuality));
  measure();
  tell(XMPPEvents.CONNECTION_INTERRUPTED);
  expect(reported).toEqual([100, 0]);
  expect(shared).toHaveBeenLastCalledWith(expect.objectContaining({ connectionQuality: 0 }));
  seconds(4);
  // Reports during the interruption don't touch the score or its time, so the recovery is counted
  // from the interruption itself.
  expect(measure()).toBe(0);
  tell(XMPPEvents.CONNECTION_RESTORED);
  seconds(6);
  // 4 s and 6 s since the interruption, at 2 points a second, allow 20. Then 10 s add 20 more, and
  // after another 40 s the sum of 120 is cut to 100.
  expect(measure()).toBe(20);
  seconds(10);
  expect(measure()).toBe(40);
  seconds(40);
  expect(measure()).toBe(100);
});

test('a session that ended while it was interrupted doesn’t spoil the next one', () => {
  const { measure, tell } = connect();
  tell(XMPPEvents.CONNECTION_INTERRUPTED);
  tell(XMPPEvents.CONNECTION_ESTABLISHED);
  seconds(10);
  expect(measure()).toBe(20);
});

// The count divided by 50 is rounded: 74 gives 1, so each report is sent; 75 gives 2, so every
// second; 125 gives 3, so the third and the sixth.
test.each([
  [74, 6],
  [75, 3],
  [125, 2],
])('of six reports, %i people hear %i', (people, count) => {
  const { conference, measure, shared } = connect();
  jest.spyOn(conference, 'getParticipantCount').mockReturnValue(people);
  for (let report = 0; report < 6; report++) measure();
  expect(shared).toHaveBeenCalledTimes(count);
});

test('the others hear how we are, not where', () => {
  const { measure, shared } = connect();
  measure({ upload: 500 });
  // Bandwidth and transport are in the report but not among the shared fields.
  expect(shared.mock.calls[0]).toEqual([
    { bitrate: { upload: 500 }, packetLoss: { upload: 0 }, connectionQuality: 100, vorlixRTT: 40 },
  ]);
});

test('what the others say is kept as far as it makes sense', () => {
  const { conference } = connect();
  conference.onMemberJoined(occupant('bbbbbbbb'), 'Ben', 'participant', false);
  const heard: unknown[] = [];
  conference.on(REMOTE_STATS_UPDATED, (id, stats) => heard.push([id, stats]));
  const { eventEmitter } = conference.rtc;
  const hear = (event: string, payload: unknown) => eventEmitter.emit(event, 'bbbbbbbb', payload);

  const stats = { connectionQuality: 80, vorlixRTT: 30, serverRegion: 'north' };
  // Null, a number in place of an object and an unknown name are all dropped, which leaves just
  // stats.
  hear(RTCEvents.ENDPOINT_STATS_RECEIVED, { ...stats, bitrate: null, packetLoss: 7, more: 1 });
  hear(RTCEvents.ENDPOINT_MESSAGE_RECEIVED, { type: 'stats', values: stats });
  hear(RTCEvents.ENDPOINT_STATS_RECEIVED, null);
  // A null message has no type and is ignored, while null statistics above still raise an event
  // with an empty object.
  hear(RTCEvents.ENDPOINT_MESSAGE_RECEIVED, null);
  expect(heard).toEqual([
    ['bbbbbbbb', stats],
    ['bbbbbbbb', stats],
    ['bbbbbbbb', {}],
  ]);
});

test('the bridge knows best how much it can send us', () => {
  const { conference, measure } = connect();
  const bandwidth = () => conference.connectionQuality.getStats().bandwidth?.download;
  conference.eventEmitter.emit(Events.BRIDGE_BWE_STATS_RECEIVED, 3_000_999);
  for (const download of [500, undefined]) {
    measure({ download: download! });
    expect(bandwidth()).toBe(3000);
  }
});
