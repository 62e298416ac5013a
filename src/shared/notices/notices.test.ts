/*
 * Plays both channels on fake timers, with a shared visibility that starts in the foreground. The
 * table drives the notification channel in timed steps, each either an action or the keys expected
 * on the screen. The last two tests cover a button's callback after a replacement and a snackbar's
 * time while hidden.
 */
import type { AppStateTracker } from '../device';
import { type Notice, NotificationChannel, NotificationsVisibility, SnackbarChannel } from '.';

// Wrapped in functions so that the global timers are looked up at each call; the fake ones are
// installed only later, in beforeEach.
jest.mock('../platform', () => ({
  backgroundTimers: {
    setTimeout: (callback: () => void, ms: number) => setTimeout(callback, ms),
    clearTimeout: (timer: NodeJS.Timeout) => clearTimeout(timer),
  },
}));

const tracker = { currentState: 'active', addEventListener: () => () => {} };
let visibility: NotificationsVisibility;
let channel: NotificationChannel;
let snackbars: SnackbarChannel;

beforeEach(() => {
  jest.useFakeTimers();
  visibility = new NotificationsVisibility(tracker as unknown as AppStateTracker);
  channel = new NotificationChannel(visibility);
  snackbars = new SnackbarChannel(visibility);
});
// Disposed before the real timers return, since the timers to cancel are fake ones.
afterEach(() => {
  channel.dispose();
  snackbars.dispose();
  jest.useRealTimers();
});

type Step = [atMs: number, act: () => void] | [atMs: number, visible: string];
/**
 * Returns the action instead of doing it, because the table is built before beforeEach has made a
 * channel.
 */
const show =
  (key: string, notice: Partial<Notice> = {}) =>
  () =>
    channel.show({ key, ...notice } as Notice);
const visibleKeys = () =>
  channel
    .getSnapshot()
    .map(({ key }) => key)
    .join(' ');

// In the first case a and b end at 5000. The deadline of c is 6000, but it comes into view at 5000
// and so stays until max(6000, 5000 + 3000) = 8000. In the fourth, showing a again at 4000 moves
// its deadline to 9000, while b ends at 5001.
test.each<[string, Step[]]>([
  [
    'shows two, the newer first; a third waits and then has its three seconds',
    [
      [0, show('a')],
      [0, show('b')],
      [1000, show('c')],
      [4999, 'b a'],
      [5000, 'c'],
      [7999, 'c'],
      [8000, ''],
    ],
  ],
  [
    'lets a critical notice push out the older of two',
    [
      [0, show('a')],
      [0, show('b')],
      [1, show('ends', { priority: 'critical' })],
      [2, 'ends b'],
    ],
  ],
  [
    'lets a normal notice push out a minor one, not one of its own rank',
    [
      [0, show('a')],
      [0, show('left', { priority: 'minor' })],
      [1, show('b')],
      [1, show('c')],
      [2, 'b a'],
    ],
  ],
  [
    'keeps place and age of a notice that is shown again, and lets it live on',
    [
      [0, show('a')],
      [1, show('b')],
      [4000, show('a')],
      [6000, 'a'],
      [8999, 'a'],
      [9000, ''],
    ],
  ],
  [
    'forgets while hidden what ran out, not what asks for a decision',
    [
      [0, show('a')],
      [0, show('ticket', { kind: 'decision', accept: button(), decline: button() })],
      [1, () => visibility.setExternallyHidden(true)],
      [2, ''],
      [6000, () => visibility.setExternallyHidden(false)],
      [6001, 'ticket'],
    ],
  ],
])('%s', (_name, steps) => {
  let nowMs = 0;
  for (const [atMs, step] of steps) {
    // Steps have to be in order of time; equal times advance by 0.
    jest.advanceTimersByTime(atMs - nowMs);
    nowMs = atMs;
    if (typeof step === 'string') expect([atMs, visibleKeys()]).toEqual([atMs, step]);
    else step();
  }
});

/**
 * Has to be a function declaration, as the table above calls it before this line is reached.
 */
function button(onPress = () => {}) {
  return { label: 'Open', onPress };
}

test('the same notice again is not drawn again, but its button does what the new one says', () => {
  const openFirst = jest.fn();
  const openSecond = jest.fn();
  const onChange = jest.fn();
  show('poll', { kind: 'action', action: button(openFirst) })();
  channel.addEventListener(onChange);
  const [drawn] = channel.getSnapshot();

  show('poll', { kind: 'action', action: button(openSecond) })();
  channel.hide('poll');
  if (drawn?.kind === 'action') drawn.action.onPress();

  // The one change is the hide: the second show differs only in onPress, which the comparison of
  // lists leaves out.
  expect(onChange).toHaveBeenCalledTimes(1);
  expect(openFirst).not.toHaveBeenCalled();
  expect(openSecond).toHaveBeenCalledTimes(1);
});

test('a snackbar shown while hidden has the rest of its time when the screen is back', () => {
  visibility.setExternallyHidden(true);
  snackbars.showError({ title: 'Not saved' });
  expect(snackbars.getSnapshot()).toBeUndefined();
  // The deadline is 5000 ms after showing, so 2000 spent hidden leave 3000 on the screen.
  jest.advanceTimersByTime(2000);
  visibility.setExternallyHidden(false);
  expect(snackbars.getSnapshot()).toMatchObject({
    color: 'error',
    content: { icon: 'signs/aWarning' },
  });
  jest.advanceTimersByTime(3000);
  expect(snackbars.getSnapshot()).toBeUndefined();
});
