/*
 * Checks the calls reserved for moderators: the outcomes of setting a password, the approval to
 * speak, and the refusal once the role is gone.
 */
import { VantroConferenceErrors } from '../errors';
import { createConference, occupant } from '../testing/conference';

function createModerated() {
  const conference = createConference();
  const room = conference.room!;
  room.role = 'moderator';
  return { conference, room };
}

// A row holds the way the room answers and the expected rejection. Without an expected one the
// promise has to resolve.
test.each([
  ['is set', (done: () => void) => done(), undefined],
  ['is refused', (_: unknown, fail: (why: string) => void) => fail('why'), 'why'],
  [
    'isn’t known here',
    (_done: unknown, _fail: unknown, notSupported: () => void) => notSupported(),
    VantroConferenceErrors.PASSWORD_NOT_SUPPORTED,
  ],
])('a password that %s', async (_name, answer, error) => {
  const { conference, room } = createModerated();
  const lockRoom = jest.spyOn(room, 'lockRoom');
  // The callbacks come in the order done, failed, not supported, and a row picks its own by
  // position.
  lockRoom.mockImplementation((_password, ...callbacks) =>
    (answer as CallableFunction)(...callbacks),
  );
  const locked = conference.lock('secret');
  await (error ? expect(locked).rejects.toBe(error) : locked);
  expect(lockRoom.mock.calls[0]![0]).toBe('secret');
});

test('only a moderator closes the conference or lets people speak', async () => {
  const { conference, room } = createModerated();
  conference.onMemberJoined(occupant('bbbbbbbb'), 'Ben', 'participant', false);
  const approve = jest.spyOn(room.getAVModeration(), 'approve').mockReturnValue();
  const warn = jest.spyOn(console, 'warn').mockReturnValue();
  // Nobody with this id has joined. The call is dropped without a warning, because the role is in
  // order, and the list of approvals below names Ben alone.
  conference.avModerationApprove('audio', 'cccccccc');
  conference.avModerationApprove('audio', 'bbbbbbbb');
  expect(warn).not.toHaveBeenCalled();

  room.role = 'participant';
  conference.avModerationApprove('audio', 'bbbbbbbb');
  expect(warn).toHaveBeenCalled();
  expect(approve.mock.calls).toEqual([['audio', occupant('bbbbbbbb')]]);
  // A password call answers with a rejection, where an approval merely warns.
  await expect(conference.unlock()).rejects.toThrow('You are not moderator.');
});
