/*
 * Checks that leaving stops every timer of a conference that has pinging on, a second member and a
 * bridge session.
 */
import {
  createConference,
  createSession,
  createTrack,
  occupant,
  parseXml,
} from '../testing/conference';

// Must come before a conference is built, or its timers escape the count at the end.
jest.useFakeTimers();

test('nothing goes on once the conference is left', async () => {
  const conference = createConference({ e2eping: { enabled: true } });
  jest.spyOn(conference, 'myUserId').mockReturnValue('cccccccc');
  await conference.addTrack(createTrack('video', 'camera'));
  conference.onMemberJoined(occupant('bbbbbbbb'), 'Ben', 'participant', false);
  conference.eventEmitter.emit('conference.joined');
  const session = createSession();
  session.peerconnection.getStats = jest.fn().mockRejectedValue(new Error('closed'));
  conference.onIncomingCall(session, parseXml('<jingle/>'), 0);
  // Proves that statistics were being collected, so the count of zero below means something.
  expect(conference.statistics.rtpStatsMap.size).toBe(1);

  await conference.leave();
  expect(jest.getTimerCount()).toBe(0);
});
