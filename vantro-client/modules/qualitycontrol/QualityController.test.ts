/*
 * Drives the quality controllers through the events of a test conference and checks which codec,
 * last-N or constraint comes out. createSender sets up the usual case: a camera in a vorlix
 * session that is expected to send 720 lines, and a report function that brings in encoder
 * statistics through the conference's own event. The timers are faked before each test, so that
 * delays of up to a minute can be stepped over and those still waiting can be counted.
 */
import { createConference, createSession, createTrack, occupant } from '../../testing/conference';
import { RTCEvents, VantroConferenceEvents as Events } from '../../events';
import { FixedSizeArray } from './FixedSizeArray';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/**
 * As long as a codec switch waits, so stepping over it lets the switch happen.
 */
const MINUTE = 60_000;

async function createSender(codec = 'VP9') {
  const conference = createConference({ videoQuality: { preferredCodec: codec } });
  const session = createSession();
  const camera = createTrack('video', 'camera');
  // The expected size is fixed at 720: a report of 720 lines counts as recovered, and one of 360
  // as falling short.
  Object.assign(session.peerconnection, {
    getTrackBySSRC: () => camera,
    calculateExpectedSendResolution: () => 720,
  });
  await conference.addTrack(camera);
  conference.vorlixJingleSession = session;
  const report = (height: number, qualityLimitationReason: string, tpc = session.peerconnection) =>
    conference.eventEmitter.emit(
      Events.ENCODE_TIME_STATS_RECEIVED,
      tpc,
      new Map([
        [
          1,
          {
            codec,
            encodeTime: 40,
            qualityLimitationReason,
            resolution: { width: 1280, height },
            timestamp: 0,
          },
        ],
      ]),
    );
  return { conference, session, report };
}

const cpu = [360, 'cpu'] as const;

// In the second row the report at full size cancels the switch that the first one started. In the
// last row an empty object takes the place of the peer connection; it isn't that of the active
// session, so the report is ignored.
test.each([
  ['stays limited by the CPU', 'VP9', [cpu], 'vp8'],
  ['recovers', 'VP9', [cpu, [720, 'none'] as const], 'vp9'],
  ['is limited by the network', 'VP9', [[360, 'bandwidth'] as const], 'vp9'],
  ['has the simplest codec already', 'VP8', [cpu], 'vp8'],
  ['belongs to an older session', 'VP9', [[...cpu, {}] as const], 'vp9'],
])('an encoder that %s', async (_name, codec, reports, expected) => {
  const { conference, report } = await createSender(codec);
  // Where a report names no connection, the undefined here makes the default parameter step in,
  // which is the session's own.
  for (const [height, reason, tpc] of reports) report(height, reason, tpc as never);
  jest.advanceTimersByTime(MINUTE);
  const { codecController } = conference.qualityController;
  expect(codecController.getCodecPreferenceList('vorlix')[0]).toBe(expected);
});

test('nothing waits on after a conference', async () => {
  const { conference, report } = await createSender();
  // This starts the wait for a codec switch, and the join after it the wait for a codec selection,
  // so two timers are pending when the conference is left.
  report(...cpu);
  conference.onMemberJoined(occupant('bbbbbbbb'), 'Ben', 'participant', false);
  await conference.leave();
  expect(jest.getTimerCount()).toBe(0);
});

test('a crowd that comes in makes us choose a codec once, one that all of them can read', async () => {
  const { conference, session } = await createSender();
  jest.spyOn(conference._signalingLayer, 'getPeerMediaInfo').mockImplementation(id => ({
    muted: false,
    codecList: id[0] === 'a' ? ['vp8'] : ['vp9', 'vp8'],
  }));
  // Three joins within a second share one timer, hence the single call. The first participant
  // reads only vp8, which rules out the preferred vp9 for everybody.
  for (const id of ['aaaaaaaa', 'bbbbbbbb', 'cccccccc']) {
    conference.onMemberJoined(occupant(id), id, 'participant', false);
  }
  jest.advanceTimersByTime(1000);
  expect(session.setVideoCodecs.mock.calls).toEqual([[['vp8'], undefined]]);
});

// With ten forwarded sources, lowering goes to half of them, 5, which is under the ceiling of 20
// and so counts as limited; 3 is the floor already. Raising 5 to 6 reaches the ceiling and ends
// the limit. -1 means unlimited and can't be raised.
test.each([
  ['raise', 4, 6, 5, true],
  ['raise', 5, 6, 6, false],
  ['raise', 6, 6, 6, false],
  ['raise', -1, 6, -1, false],
  ['lower', 3, 20, 3, false],
  ['lower', 8, 20, 5, true],
] as const)(
  'to %s last-N from %i under %i',
  (direction, before, channelLastN, after, isLimited) => {
    const conference = createConference({ channelLastN });
    const { qualityController } = conference;
    const { receiveVideoController } = qualityController;
    receiveVideoController.setLastN(before);
    jest.spyOn(conference.rtc, 'getForwardedSources').mockReturnValue(Array(10).fill('source'));
    qualityController.changeLastN(direction);
    expect(receiveVideoController.getLastN()).toBe(after);
    expect(receiveVideoController.isLastNLimitedByCpu()).toBe(isLimited);
  },
);

test('what we want to see is told to every bridge channel that opens', () => {
  const conference = createConference({ startLastN: 6 });
  const { rtc } = conference;
  const send = jest.spyOn(rtc, 'sendReceiverConstraints').mockReturnValue();
  const constraints = { constraints: { 'bbbbbbbb-v0': { maxHeight: 720 } } };
  conference.setReceiverConstraints(constraints);
  // No channel is open yet, so the constraints are only kept. They go out with the last-N value
  // once the channel opens.
  expect(send).not.toHaveBeenCalled();

  jest.spyOn(rtc, 'isBridgeChannelOpen').mockReturnValue(true);
  rtc.eventEmitter.emit(RTCEvents.DATA_CHANNEL_OPEN);
  expect(send).toHaveBeenLastCalledWith({ lastN: 6, ...constraints });

  // One height for everything: it becomes the default and also replaces the 720 that was asked for
  // one source before.
  conference.setReceiverVideoConstraint(360);
  expect(send).toHaveBeenLastCalledWith({
    lastN: 6,
    defaultConstraints: { maxHeight: 360 },
    constraints: { 'bbbbbbbb-v0': { maxHeight: 360 } },
  });
});

test('a camera is sent as large as somebody wants it, and no larger than we like', async () => {
  const { conference, session } = await createSender();
  const { rtc } = conference;
  const name = `${conference.myUserId()}-v0`;
  await conference.setSenderVideoConstraint(720);
  // Asked for 1080, the camera stays at our own limit of 720; asked for 180, it goes down to that.
  // The first of the three calls expected below comes from setting our limit.
  for (const maxHeight of [1080, 180]) {
    const wanted = { sourceName: name, maxHeight };
    rtc.eventEmitter.emit(RTCEvents.SENDER_VIDEO_CONSTRAINTS_CHANGED, wanted);
  }
  expect(session.setSenderVideoConstraint.mock.calls).toEqual([
    [720, name],
    [720, name],
    [180, name],
  ]);
});

test('an array of fixed size keeps the last values', () => {
  const values = new FixedSizeArray<number>(2);
  [1, 2, 3].forEach(value => values.add(value));
  expect([values.get(0), values.get(1)]).toEqual([2, 3]);
  // Three values were added but two are kept, so 1 is the last valid index.
  expect(() => values.get(2)).toThrow('Index out of bounds');
});
