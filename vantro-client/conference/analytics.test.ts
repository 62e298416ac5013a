/*
 * Follows a conference from its first media to its end and looks at the events handed to the
 * analytics sink. Fake timers move the clock, so the reported durations are exact.
 */
import { XMPPEvents } from '../events';
import { AnalyticsSink } from '../modules/statistics/AnalyticsSink';
import { createConference, createSession, parseXml } from '../testing/conference';

jest.useFakeTimers();

test('a join is reported once, when we know the meeting and have media, and so is the end', async () => {
  const sent = jest.spyOn(AnalyticsSink.prototype, 'sendEvent').mockReturnValue();
  const reported = (action: string) =>
    sent.mock.calls.flatMap(([event]) =>
      typeof event !== 'string' && event.source === 'conference' && event.action === action
        ? event.attributes
        : [],
    );
  const conference = createConference({ statisticsId: 'anna-1' });
  const room = conference.room!;
  const offer = () => conference.onIncomingCall(createSession(), parseXml('<jingle/>'), 0);
  jest.spyOn(room, 'getMeetingId').mockReturnValue('standup-7');
  // With the two times below this gives 300 - 100 = 200, 700 - 300 = 400 and 700 - 100 = 600
  // milliseconds.
  room.connectionTimes['muc.joined'] = 700;
  Object.assign(conference.xmpp.connectionTimes, { connecting: 100, connected: 300 });

  // The meeting is known but no session has brought media yet, so nothing may be sent.
  room.eventEmitter.emit(XMPPEvents.MEETING_ID_SET, 'standup-7');
  expect(reported('joined')).toEqual([]);
  offer();
  // A second offer finds the join already reported.
  offer();
  const meeting = { meetingId: 'standup-7', participantId: 'standup-7.anna-1' };
  expect(reported('joined')).toEqual([
    expect.objectContaining({
      ...meeting,
      xmppConnectingTime: 200,
      connectedToMUCJoinedTime: 400,
      connectingToMUCJoinedTime: 600,
      gumDuration: 0,
    }),
  ]);

  // 61.9 seconds are cut down to 61, not rounded up.
  jest.advanceTimersByTime(61_900);
  await conference.leave();
  await conference.leave();
  expect(reported('left')).toEqual([
    { ...meeting, stats: { duration: 61, perf: { longTasksStats: undefined } } },
  ]);
});
