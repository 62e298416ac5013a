/*
 * Puts the session hall selectors to a hand-built state and checks which conference they pick,
 * under which key things are kept and who is the last moderator. ask turns a short description of
 * a meeting into the state and returns a function that runs a selector by its name. A meeting
 * described by {} has halls enabled, nobody else present and a launch into the plain room.
 */
import type { Room } from '../../shared/api';
import type { RootState } from '../../shared/store';
import type { ParticipantIdentity } from '../room';
import * as selectors from '.';

interface Meeting {
  halls?: boolean;
  /**
   * Puts Ben among the users of that hall.
   */
  assignedTo?: 'north' | 'south';
  /**
   * A hall is asked for by its suffix, as in "demo@north".
   */
  launchRoom?: string;
  active?: string;
  /**
   * Makes the conference state a failed one that carries this id.
   */
  failed?: string;
  /**
   * Remote participants only; Ben himself is not among them.
   */
  others?: (ParticipantIdentity & { sipNumber?: string })[];
}

/** The user is Ben, who moderates with Anna. */
function ask({
  halls = true,
  assignedTo,
  launchRoom = 'demo',
  active,
  failed,
  others = [],
}: Meeting) {
  const hall = (id: string) => ({
    id,
    conferenceId: `demo-${id}`,
    users: id === assignedTo ? [{ userInfo: { key: 'ben' } }] : [],
  });
  const room: Room = {
    roomName: 'demo',
    conferenceId: 'demo-main',
    enableSessionHall: halls,
    sessionHalls: [hall('north'), hall('south')],
    moderators: [{ key: 'anna' }, { key: 'ben' }],
  };
  // Holds just the branches that the selectors read, hence the cast. The others are keyed by their
  // index: [clara, phone] gives the ids "0" and "1".
  const state = {
    room: { room, localParticipant: { userKey: 'ben' } },
    appLifecycle: { launchParams: { url: { room: launchRoom } } },
    conference: {
      conferenceState: failed
        ? { type: 'failed', state: { conferenceId: failed } }
        : { type: 'joined' },
      conferenceId: active,
      remoteParticipantIds: Object.keys(others),
      remoteParticipants: { ...others },
    },
  } as unknown as RootState;
  // Bound to one state, so that a test can put several questions to the same meeting.
  return <Name extends keyof typeof selectors>(name: Name) =>
    selectors[name](state) as ReturnType<(typeof selectors)[Name]>;
}

// The rows follow the order of preference: assigned hall, own conference, hall of the launch, main
// one. No hall has the conference "demo-east", so it stands for one that is gone.
test.each<[string, Meeting, string]>([
  ['the main one', {}, 'demo-main'],
  ['that of the hall named at the launch', { launchRoom: 'demo@north' }, 'demo-north'],
  [
    'the one that failed, before that of the launch',
    { failed: 'demo-south', launchRoom: 'demo@north' },
    'demo-south',
  ],
  [
    'that of the assigned hall, before any other',
    { assignedTo: 'south', active: 'demo-north', launchRoom: 'demo@north' },
    'demo-south',
  ],
  ['the main one when the own one is gone', { active: 'demo-east' }, 'demo-main'],
  [
    'the main one once the halls are closed',
    { halls: false, assignedTo: 'south', active: 'demo-north', launchRoom: 'demo@north' },
    'demo-main',
  ],
])('the conference to join is %s', (_name, meeting, conferenceId) => {
  expect(ask(meeting)('targetConferenceIdSelector')).toBe(conferenceId);
});

test.each([
  ['demo-main', 'demo'],
  ['demo-north', 'demo@north'],
  ['demo-east', 'demo'],
])('in conference %s things are kept under %s', (active, key) => {
  // An active conference that belongs to no hall falls back to the room's plain name.
  expect(ask({ active })('roomWithSessionHallSelector')).toBe(key);
});

test('the last moderator can hand over to whoever is there, not to a telephone', () => {
  const clara = { userKey: 'clara' };
  const phone = { sipNumber: '100' };
  // Anna is listed as a moderator but absent, so Ben is the last one present. The telephone is no
  // candidate because of its sipNumber.
  const left = ask({ others: [clara, phone] });
  expect(left('userIsLastModeratorSelector')).toBe(true);
  expect(left('moderatorCandidatesSelector')).toEqual([clara]);
  expect(left('userCanEndConferenceForAllSelector')).toBe(true);
  expect(ask({ others: [clara, { userKey: 'anna' }] })('userIsLastModeratorSelector')).toBe(false);
  // Alone in the conference, even a moderator has nobody to end it for.
  expect(ask({})('userCanEndConferenceForAllSelector')).toBe(false);
});
