/*
 * Checks when a request reaches the system and how a status is learned when no answer comes. The
 * platform calls are spied on. createManager sets the Android API level and hands out the callback
 * last given to the app state listener, so that a test can play the system.
 */
import { AppStateTracker } from '../device';
import { deviceInfo, permissions, platformAppState } from '../platform';
import { PermissionsManager } from './PermissionsManager';

const check = jest.spyOn(permissions, 'check');
const request = jest.spyOn(permissions, 'request');
const follow = jest.spyOn(platformAppState, 'addListener').mockReturnValue(() => {});

function createManager(apiLevel: number) {
  jest.replaceProperty(deviceInfo, 'apiLevel', apiLevel);
  const manager = new PermissionsManager(new AppStateTracker());
  return { manager, setAppState: follow.mock.lastCall![0] };
}

test.each([
  [29, 'storage', [['writeExternalStorage']], 'denied'],
  [30, 'storage', [], 'granted'],
  [29, 'photoLibrary', [], 'granted'],
] as const)('Android API %i and the permission "%s"', async (apiLevel, kind, asked, status) => {
  request.mockResolvedValue('denied');
  const { manager } = createManager(apiLevel);
  expect(manager.getStatus(kind)).toBe('unknown');
  expect(await manager.request(kind)).toBe(status);
  expect(request.mock.calls).toEqual(asked);
});

test('an answer that stays away on the newest Android is found at the return to the app', async () => {
  jest.useFakeTimers();
  check.mockResolvedValue('denied');
  // Never settles, so the request ends by its 1000 ms timeout and returns the last known status,
  // which the check at the start set to denied.
  request.mockReturnValue(new Promise(() => {}));
  const { manager, setAppState } = createManager(36);
  await manager.start();
  const statuses: string[] = [];
  manager.addEventListener('camera', status => statuses.push(status));

  const answer = manager.request('camera');
  await jest.advanceTimersByTimeAsync(1000);
  expect(await answer).toBe('denied');

  check.mockResolvedValue('granted');
  // The return to active checks again and finds granted; a status that stays the same emits
  // nothing, so one entry is expected.
  for (const state of ['background', 'active', 'active']) setAppState(state);
  await jest.advanceTimersByTimeAsync(0);
  expect(statuses).toEqual(['granted']);
});
