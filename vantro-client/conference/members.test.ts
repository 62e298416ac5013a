/*
 * Drives the conference's handlers directly, as the room and the media sessions would, and checks
 * who becomes a participant, whose tracks are whose and what is announced on leaving. The recorded
 * events are tuples of name and arguments in the order they were emitted. Recording sees only what
 * comes after `recordEvents`, so its place in a test decides what the expectation has to list.
 */
import { CONFERENCING_NS } from '../../contract/signalling';
import { VantroConferenceEvents as Events } from '../events';
import {
  createConference,
  createRemoteTrack,
  createSession,
  occupant,
  receivePresence,
  recordEvents,
} from '../testing/conference';

const ben = occupant('bbbbbbbb');

test('neither the focus nor we ourselves are participants', () => {
  const conference = createConference();
  const events = recordEvents(conference, Events.USER_JOINED, Events.USER_LEFT);
  for (const id of ['focus', conference.myUserId()!]) {
    conference.onMemberJoined(occupant(id), id, 'participant', false);
    conference.onMemberLeft(occupant(id));
  }
  expect(events).toEqual([]);
});

test('nobody gives himself an identity or slips in as somebody else’s next session', () => {
  const conference = createConference();
  // Puts the bot type, the identity and the marker for a replaced session into one namespace, so
  // that a single string tests the three of them.
  const say = (namespace: string, id: string) =>
    `<occupant xmlns="${namespace}" bot="${id}">{"user":{"id":"${id}"}}</occupant>
     <replaces xmlns="${namespace}"/>`;
  const enter = (endpointId: string, ...elements: string[]) => {
    receivePresence(conference, endpointId, elements.join(''));
    const participant = conference.getParticipantById(endpointId)!;
    return [participant.getIdentity(), participant.getBotType(), participant.isReplacing()];
  };
  expect(enter('bbbbbbbb', say('made-up', 'boss'))).toEqual([undefined, undefined, false]);
  // The forged elements come first and have the same tag names as the real ones, so a lookup by
  // name alone would find 'boss'. The namespace has to decide.
  expect(enter('cccccccc', say('made-up', 'boss'), say(CONFERENCING_NS, 'carl'))).toEqual([
    { user: { id: 'carl' } },
    'carl',
    true,
  ]);
});

test('media that come before their sender are his once he is there', () => {
  const conference = createConference();
  const track = createRemoteTrack();
  const session = createSession();
  session.peerconnection.getRemoteTracks = () => [track];
  conference.vorlixJingleSession = session;
  const events = recordEvents(conference, Events.TRACK_ADDED, Events.USER_JOINED);

  // Ben is still unknown here. His join then collects the track from `getRemoteTracks`, without a
  // second TRACK_ADDED.
  conference.onRemoteTrackAdded(track);
  conference.onMemberJoined(ben, 'Ben', 'participant', false);

  expect(events.map(([name]) => name)).toEqual([Events.TRACK_ADDED, Events.USER_JOINED]);
  expect(conference.getParticipantById('bbbbbbbb')?.getTracks()).toEqual([track]);
});

test('a new session with the bridge brings new tracks, and the old ones go', () => {
  const conference = createConference();
  conference.onMemberJoined(ben, 'Ben', 'participant', false);
  const track = createRemoteTrack();
  conference.vorlixJingleSession = createSession();
  conference.onRemoteTrackAdded(track);
  const events = recordEvents(conference, Events.TRACK_REMOVED);

  // Ben stays in the room. Only his track goes with the session that carried it.
  conference.onCallEnded(conference.vorlixJingleSession, 'success');

  expect(events).toEqual([[Events.TRACK_REMOVED, track]]);
  expect(conference.getParticipantById('bbbbbbbb')?.getTracks()).toEqual([]);
});

test('somebody who is thrown out hears who did it before his listeners go', async () => {
  const conference = createConference();
  conference.onMemberJoined(ben, 'Ben', 'moderator', false);
  const disconnect = jest.spyOn(conference.xmpp, 'disconnect');
  const events = recordEvents(conference, Events.KICKED);

  // The leading `true` says that the kick hits us, and Ben is the one who did it.
  conference.onMemberKicked(true, 'bbbbbbbb', conference.myUserId()!, 'Bye', false);

  expect(events).toEqual([
    [Events.KICKED, conference.getParticipantById('bbbbbbbb'), 'Bye', false],
  ]);
  // Disconnecting hangs on the promise of leaving, so it happens a few microtasks later. By the
  // time `setImmediate` calls back, they have run.
  await new Promise(setImmediate);
  expect(disconnect).toHaveBeenCalled();
});

test('when the room can’t be left in order, everybody is reported as gone', async () => {
  const conference = createConference();
  conference.onMemberJoined(ben, 'Ben', 'participant', false);
  const events = recordEvents(conference, Events.USER_LEFT);
  jest.mocked(conference.room!.leave).mockRejectedValue(new Error('timeout'));

  await expect(conference.leave()).rejects.toThrow('timeout');

  expect(events.map(([, id]) => id)).toEqual(['bbbbbbbb']);
  expect(conference.eventEmitter.eventNames()).toEqual([]);
  // The room's mock would still reject, so a second call that relied on it again would fail here.
  await expect(conference.leave()).resolves.toBeUndefined();
});
