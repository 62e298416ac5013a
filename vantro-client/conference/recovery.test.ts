/*
 * Drives failures of the bridge's media connection through a conference with fake timers and
 * watches the pings to the service, the calls to terminate on the session and the failure events.
 * A failure first waits out a growing delay, then pings, and two seconds after an answer the
 * session is ended with a request for a new one. The tests cut in at different moments of that
 * path.
 */
import type { VantroConference } from '../VantroConference';
import { VantroConferenceErrors } from '../errors';
import { VantroConferenceEvents as Events } from '../events';
import { removeGlobalTransport } from '../modules/util/logger';
import { createConference, createSession, recordEvents } from '../testing/conference';
import type { ConferenceConfig } from './ConferenceOptions';

removeGlobalTransport(console);
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.restoreAllMocks());

/** A conference whose media no longer get through, and a service that answers. */
function loseMedia(config?: ConferenceConfig) {
  const conference = createConference(config);
  const ping = jest.spyOn(conference.xmpp, 'ping').mockResolvedValue();
  // Looked at again before a restart, which is how a recovery that nobody reported is noticed.
  const session = createSession({ getIceConnectionState: jest.fn(() => 'disconnected') });
  conference.vorlixJingleSession = session;
  const failures = recordEvents(conference, Events.CONFERENCE_FAILED);
  return { conference, session, ping, failures };
}

test('three failures are worth a new session each, later and later; the fourth is the end', async () => {
  const { conference, session, ping, failures } = loseMedia();
  // Close to 1, this takes the random part of the delay to its upper end, so the times below are
  // exact.
  jest.spyOn(Math, 'random').mockReturnValue(0.9999);
  for (const [count, delayMs] of [1000, 1999, 3999].entries()) {
    conference._onIceConnectionFailed(session);
    await jest.advanceTimersByTimeAsync(delayMs - 1);
    expect(ping).toHaveBeenCalledTimes(count);
    await jest.advanceTimersByTimeAsync(1);
    expect(ping).toHaveBeenCalledTimes(count + 1);
    await jest.advanceTimersByTimeAsync(1999);
    // The answered ping alone ends nothing: the session has 2000 ms more to recover.
    expect(session.terminate).toHaveBeenCalledTimes(count);
    await jest.advanceTimersByTimeAsync(1);
    expect(session.terminate).toHaveBeenCalledTimes(count + 1);
  }
  expect(session.terminate.mock.lastCall![2]).toEqual({
    reason: 'connectivity-error',
    reasonDescription: 'ICE FAILED',
    requestRestart: true,
    sendSessionTerminate: true,
  });

  expect(failures).toEqual([]);
  conference._onIceConnectionFailed(session);
  expect(failures).toEqual([[Events.CONFERENCE_FAILED, VantroConferenceErrors.ICE_FAILED]]);
  // The fourth failure was reported at once, with no timer; waiting shows that no ping follows.
  await jest.advanceTimersByTimeAsync(10_000);
  expect(ping).toHaveBeenCalledTimes(3);
});

type Lost = ReturnType<typeof loseMedia>;
const restore = (conference: VantroConference, { session }: Lost) =>
  conference._onIceConnectionRestored(session);

test.each<[string, number, (conference: VantroConference, lost: Lost) => unknown]>([
  ['the media come back before the ping', 500, restore],
  ['the media come back after the ping', 2000, restore],
  [
    'the media came back unnoticed',
    0,
    (_, lost) => lost.session.getIceConnectionState.mockReturnValue('connected'),
  ],
  ['the service doesn’t answer', 0, (_, lost) => lost.ping.mockRejectedValue(new Error('timeout'))],
  ['the conference is left', 2000, conference => conference.leave()],
])('no new session is asked for when %s', async (_name, afterMs, happen) => {
  const lost = loseMedia();
  const { conference, session, failures } = lost;
  conference._onIceConnectionFailed(session);
  // The ping goes out after about a second and the restart would come two seconds later, so 500 ms
  // falls before the ping and 2000 ms into the wait after it.
  await jest.advanceTimersByTimeAsync(afterMs);
  await happen(conference, lost);
  await jest.advanceTimersByTimeAsync(70_000);
  expect(session.terminate).not.toHaveBeenCalled();
  expect(failures).toEqual([]);
  // The failure counts although it came to nothing, because the delay ran out all the same.
  expect(conference._iceRestarts).toBe(1);
});

test('two failures in quick succession are worth one new session', async () => {
  const { conference, session } = loseMedia();
  conference._onIceConnectionFailed(session);
  await jest.advanceTimersByTimeAsync(300);
  conference._onIceConnectionRestored(session);
  // The second failure comes while the first delay still runs. Both delays end and both count, but
  // only one session is ended.
  conference._onIceConnectionFailed(session);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(session.terminate).toHaveBeenCalledTimes(1);
  expect(conference._iceRestarts).toBe(2);
});

test('a failure of a session that has been replaced doesn’t count', async () => {
  const { conference, session } = loseMedia();
  conference.vorlixJingleSession = createSession();
  // The failed session is no longer the conference's own, so the handler returns before it sets a
  // timer.
  conference._onIceConnectionFailed(session);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(conference._iceRestarts).toBe(0);
});

test('a conference that can’t get a new session fails', () => {
  const { conference, session, failures } = loseMedia();
  conference._stopVorlixSession({ requestRestart: true, sendSessionTerminate: true });
  // Terminate is a mock, so the test plays its outcome by calling the callbacks itself.
  const [onSuccess, onError] = session.terminate.mock.lastCall!;
  onError!({ reason: 'timeout', msg: '' });
  expect(failures).toEqual([[Events.CONFERENCE_FAILED, VantroConferenceErrors.ICE_FAILED]]);

  const next = createSession();
  conference.vorlixJingleSession = next;
  // A late success of the old session must not clear the one that has taken its place.
  onSuccess!();
  expect(conference.vorlixJingleSession).toBe(next);
});

test('where it is so configured, the whole conference begins anew', async () => {
  const { conference, session, failures } = loseMedia({ enableForcedReload: true });
  conference._onIceConnectionFailed(session);
  // Enough for at most 1000 ms of delay and the 2000 ms after the ping.
  await jest.advanceTimersByTimeAsync(3000);
  expect(failures).toEqual([
    [Events.CONFERENCE_FAILED, VantroConferenceErrors.CONFERENCE_RESTARTED],
  ]);
  expect(session.terminate).not.toHaveBeenCalled();
});
