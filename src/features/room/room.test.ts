/*
 * Checks how the room's state follows the service and what the app tells the user about it. The
 * first three tests start a run as Ben or Anna, change the room or cut a socket through the run's
 * controls, and then look at the store, the notices and the journal of requests. The last two need
 * no run: they hand a made-up state straight to the masking function and to the selectors. Since
 * pushes arrive in their own time, the run-based tests wait for the state or the journal before
 * they judge the outcome.
 */
import { waitFor } from '@testing-library/react-native';
import { initTranslations } from '../../localization';
import type { Room } from '../../shared/api';
import { NotificationChannel, SnackbarChannel } from '../../shared/notices';
import type { RootState } from '../../shared/store';
import { startRun } from '../../testing/startRun';
import type { ParticipantIdentity } from '.';
import {
  assignModerator,
  fetchRoom,
  lobbyApprovalIsNeededInRoomSelector,
  roomSelector,
  roomTitleSelector,
  userIsModeratorSelector,
} from '.';
import { maskRoom } from './slice';

// One of the tests compares notices by their English wording, so the texts have to be there first.
beforeAll(() => initTranslations());

const anna = { key: 'user-anna' };
const ben = { key: 'user-ben' };

test('a change of the room reaches the state, and a new moderator is told once', async () => {
  const { control, dispatch, getDependency, getState } = await startRun('ben');
  const show = jest.spyOn(getDependency(NotificationChannel), 'show');
  // Waits for the new title to reach the store, so each call needs a title of its own: with a
  // repeated one the wait would end before the change had arrived.
  const change = async (title: string, moderators: object[]) => {
    await control('PATCH', 'rooms/demo', { title, moderators });
    await waitFor(() => expect(roomTitleSelector(getState())).toBe(title));
  };

  await dispatch(fetchRoom('demo')).unwrap();
  await change('Ben helps', [anna, ben]);
  await change('Ben still helps', [anna, ben]);
  // Ben is listed after both changes but was new only in the first, hence a single notice.
  expect(show.mock.calls).toEqual([
    [expect.objectContaining({ content: { title: "You're now a moderator" } })],
  ]);
  // Once he has been taken off the list, being listed again counts as new and brings the second
  // notice.
  await change('Anna alone', [anna]);
  await change('Ben again', [ben]);
  expect(show).toHaveBeenCalledTimes(2);
});

test('each time that the event socket comes back, the room and its limit are read again', async () => {
  const { connected, control, dispatch, getState, journal } = await startRun('ben');
  await dispatch(fetchRoom('demo')).unwrap();
  const room = roomSelector(getState());
  // Each round waits for the connection to return before the next cut, so that no two cuts merge
  // into one.
  for (let cut = 0; cut < 3; cut++) {
    await control('POST', 'drop', { user: 'ben', socket: 'system' });
    await connected();
  }
  // One request from the first fetch and three pairs from three cuts make seven in all.
  const pair = ['/rooms/demo', '/rooms/demo/limit'];
  await waitFor(async () => {
    const requests = await journal('request');
    expect(requests.map(({ path }) => path)).toEqual(['/rooms/demo', ...pair, ...pair, ...pair]);
  });
  // Compares by identity: a room read again without changes must stay the same object, or whatever
  // depends on it would be computed anew.
  expect(roomSelector(getState())).toBe(room);
});

test('a moderator hands the role on; whoever may not is told that it failed', async () => {
  const { control, dispatch, getDependency, getState } = await startRun('anna');
  const showError = jest.spyOn(getDependency(SnackbarChannel), 'showError');
  const show = jest.spyOn(getDependency(NotificationChannel), 'show');
  const assignGuest = () => dispatch(assignModerator({ anonymousId: 'anonymous-guest' })).unwrap();

  // No room has been fetched yet, so the state has no room name to send.
  await expect(assignGuest()).rejects.toThrow('roomName or participant id is missing');
  await dispatch(fetchRoom('demo')).unwrap();
  // She has been a moderator all along.
  expect(show).not.toHaveBeenCalled();
  await assignGuest();
  expect(roomSelector(getState())?.anonymousModerators).toMatchObject([
    { anonymousId: 'anonymous-guest' },
  ]);
  // With the list emptied on the service, the same request is refused with 403.
  await control('PATCH', 'rooms/demo', { moderators: [] });
  await expect(assignGuest()).rejects.toThrow('403');
  // Two failures, the missing room name and the 403, give two messages; the successful assignment
  // between them gives none.
  expect(showError.mock.calls).toEqual(Array(2).fill([{ title: 'Failed to assign a moderator' }]));
});

test('a crash report tells how the room is set, not who is there or what lets one in', () => {
  // The same word fills every field that must not get out, so a single search covers them all.
  const secret = 'secret';
  const person = { key: secret, firstname: secret };
  const reported = JSON.stringify(
    maskRoom({
      localParticipant: { userKey: secret },
      room: {
        roomName: 'demo',
        pinCode: secret,
        sipSettings: { sipNumber: secret },
        roomStream: { streamKey: secret },
        moderators: [person],
        onlineUsers: [{ userInfo: person }],
        sessionHalls: [{ id: 'north', conferenceId: 'demo-north', users: [{ userInfo: person }] }],
      },
    }),
  );
  // The halls themselves stay in the report, which shows that masking has not simply dropped
  // everything.
  expect(reported).toContain('demo-north');
  expect(reported).not.toContain(secret);
});

const guest = { anonymousId: 'guest' };

test.each<[string, Partial<Room>, ParticipantIdentity, 'moderates' | 'waits' | 'enters']>([
  ['a listed person', { moderators: [ben] }, { userKey: 'user-ben' }, 'moderates'],
  ['somebody else', { moderators: [anna] }, { userKey: 'user-ben' }, 'waits'],
  ['a listed guest', { moderators: [anna], anonymousModerators: [guest] }, guest, 'moderates'],
  ['another guest', { anonymousModerators: [{ anonymousId: 'other' }] }, guest, 'waits'],
  ['a person where nobody is listed', { moderators: [] }, { userKey: 'user-ben' }, 'moderates'],
  ['a guest where nobody is listed', { moderators: [] }, guest, 'waits'],
  ['anybody without a lobby', { moderators: [anna], enableLobby: false }, guest, 'enters'],
])('at the lobby of a room, %s', (_name, fields, localParticipant, outcome) => {
  // The row's fields come last, so that a row can switch the lobby off.
  const room = { roomName: 'demo', enableLobby: true, ...fields };
  // The selectors under test read nothing but the room's part of the state, hence the cast.
  const state = { room: { room, localParticipant } } as RootState;
  expect({
    moderates: userIsModeratorSelector(state),
    waits: lobbyApprovalIsNeededInRoomSelector(state),
  }).toEqual({ moderates: outcome === 'moderates', waits: outcome === 'waits' });
});
