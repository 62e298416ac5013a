/*
 * Checks who begins a direct session, what ends it and which session carries the media. `meet`
 * sets up a joined conference whose jingle hands out one prepared session, so the tests count
 * calls of `create` to see how often a start was made. The timers are fake, and the delay before a
 * return to the direct session passes only when a test advances them.
 */
import { VantroConferenceEvents as Events } from '../events';
import { removeGlobalTransport } from '../modules/util/logger';
import {
  createConference,
  createRemoteTrack,
  createSession,
  occupant,
  recordEvents,
} from '../testing/conference';
import type { ConferenceConfig } from './ConferenceOptions';

removeGlobalTransport(console);
beforeEach(() => jest.useFakeTimers());

const ben = 'bbbbbbbb';

function meet(config: ConferenceConfig = { p2p: undefined }, ownId = 'aaaaaaaa') {
  const conference = createConference(config);
  // A join leads to a direct session only once we are in the room ourselves.
  jest.spyOn(conference, 'isJoined').mockReturnValue(true);
  jest.spyOn(conference, 'myUserId').mockReturnValue(ownId);
  const direct = createSession({ isP2P: true, isInitiator: true, remoteJid: occupant(ben) });
  const create = jest.spyOn(conference.xmpp.jingle, 'newP2PJingleSession').mockReturnValue(direct);
  const enter = (id: string) => conference.onMemberJoined(occupant(id), id, 'participant', false);
  return { conference, direct, create, enter };
}

// We compare our id with Ben's: 'aaaaaaaa' is smaller than 'bbbbbbbb', so we begin, whereas with
// 'cccccccc' we wait for him. Switched off, even the smaller id begins nothing.
test.each([
  ['whoever has the smaller id', { p2p: undefined }, 'aaaaaaaa', 1],
  ['only him', { p2p: undefined }, 'cccccccc', 0],
  ['nobody where it is switched off', { p2p: { enabled: false } }, 'aaaaaaaa', 0],
])('a direct session is begun by %s', (_name, config, ownId, expected) => {
  const { create, enter } = meet(config, ownId);
  enter(ben);
  expect(create).toHaveBeenCalledTimes(expected);
});

test('a third person ends the direct session until a while after he has left', () => {
  const { conference, direct, create, enter } = meet({ p2p: { enabled: true, backToP2PDelay: 3 } });
  enter(ben);
  enter('cccccccc');
  expect(direct.terminate).toHaveBeenCalled();
  conference.onMemberLeft(occupant('cccccccc'));
  jest.advanceTimersByTime(2000);
  // He is back after two of the three seconds, which cancels the pending start. The next two
  // seconds run past the moment it was due, and nothing may begin.
  enter('cccccccc');
  jest.advanceTimersByTime(2000);
  conference.onMemberLeft(occupant('cccccccc'));
  // The second departure starts a full delay of 3000 ms. One millisecond before its end there is
  // still only the first session.
  jest.advanceTimersByTime(2999);
  expect(create).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(1);
  expect(create).toHaveBeenCalledTimes(2);
});

test('the media go directly while they can, and over the bridge otherwise', () => {
  const { conference, direct, enter } = meet();
  const bridge = createSession();
  conference.vorlixJingleSession = bridge;
  const overBridge = createRemoteTrack();
  const directly = createRemoteTrack({ isP2P: true });
  bridge.peerconnection.getRemoteTracks = () => [overBridge];
  direct.peerconnection.getRemoteTracks = () => [directly];
  enter(ben);
  const events = recordEvents(conference, Events.TRACK_ADDED, Events.TRACK_REMOVED);

  conference._onIceConnectionEstablished(direct);
  expect(conference.getActiveMediaSession()).toBe(direct);
  conference._onIceConnectionFailed(direct);
  expect(conference.getActiveMediaSession()).toBe(bridge);

  // In both directions the tracks of the old session go before those of the new one come.
  expect(events).toEqual([
    [Events.TRACK_REMOVED, overBridge],
    [Events.TRACK_ADDED, directly],
    [Events.TRACK_REMOVED, directly],
    [Events.TRACK_ADDED, overBridge],
  ]);
  // The bridge session is paused during the direct one, not ended, and resumes afterwards.
  expect(bridge.setMediaTransferActive.mock.calls).toEqual([[false], [true]]);
});
