/*
 * Lets E2ePing measure a single participant on a fake clock. The spied sendEndpointMessage plays
 * the far end: it feeds responses back as conference events, or stays quiet so that a test can
 * send its own.
 */
import { E2ePingEvents, VantroConferenceEvents as Events } from '../../events';
import { createConference, occupant } from '../../testing/conference';
import { setLogLevel } from '../util/logger';

jest.useFakeTimers();
beforeAll(() => setLogLevel('error'));

/** In company of Ben; messages go over a bridge that takes 30 ms. */
function meet({ myId = 'cccccccc', doesAnswer = true } = {}) {
  const conference = createConference({ e2eping: { enabled: true } });
  conference.room!.myroomjid = occupant(myId);
  const receive = (message: unknown) =>
    conference.eventEmitter.emit(
      Events.ENDPOINT_MESSAGE_RECEIVED,
      conference.getParticipantById('bbbbbbbb'),
      message,
    );
  const sent = jest.spyOn(conference, 'sendEndpointMessage');
  sent.mockImplementation((_to, message) => {
    const { type, id } = message as { type: string; id: number };
    if (!doesAnswer || type !== 'e2e-ping-request') return;
    // performance.now() follows the fake clock as well, so the measured time is exactly 30.
    setTimeout(() => receive({ type: 'e2e-ping-response', id }), 30);
  });
  const measured = jest.fn();
  conference.on(E2ePingEvents.E2E_RTT_CHANGED, (participant, rtt) =>
    measured(participant.getId(), rtt),
  );
  conference.onMemberJoined(occupant('bbbbbbbb'), 'Ben', 'participant', false);
  conference.eventEmitter.emit(Events.CONFERENCE_JOINED);
  return { conference, receive, sent, measured };
}

test('five answers tell how far away somebody is', () => {
  const { sent, measured } = meet();
  jest.advanceTimersByTime(60_000);
  expect(measured.mock.calls).toEqual([['bbbbbbbb', 30]]);
  // Each wait is at most 1.5 s, so five rounds fit well into the minute. After the fifth answer no
  // timer may be left.
  expect(sent).toHaveBeenCalledTimes(5);
  expect(jest.getTimerCount()).toBe(0);
});

test('the side with the smaller id only answers', () => {
  const { receive, sent } = meet({ myId: 'aaaaaaaa' });
  jest.advanceTimersByTime(60_000);
  // An id that is missing or 0 gets no answer, and a null message is passed over.
  for (const id of [undefined, 0, 3]) receive({ type: 'e2e-ping-request', id });
  receive(null);
  expect(sent.mock.calls).toEqual([['bbbbbbbb', { type: 'e2e-ping-response', id: 3 }]]);
});

test('wrong answers end it as well', () => {
  const { receive, sent, measured } = meet({ doesAnswer: false });
  // Every answer, even one with an unknown id, schedules the next request, which goes out within
  // 1.5 s. The eleventh exceeds twice five, so its answer ends the pinging.
  for (let answer = 0; answer < 30; answer++) {
    jest.advanceTimersByTime(2_000);
    receive({ type: 'e2e-ping-response', id: 99 });
  }
  expect(sent).toHaveBeenCalledTimes(11);
  expect(measured).not.toHaveBeenCalled();
});
