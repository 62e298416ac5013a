import { createStore } from '../../createStore';
import { Container } from '../../shared/container';
import { AppStateTracker } from '../../shared/device';
import { hostModules } from '../../shared/platform';
import {
  appInBackgroundSelector,
  closeApp,
  launchJoinIntentIsKioskScreenShareSelector,
  launchRoomNameSelector,
  launchSessionHallIdSelector,
  launchUserIsAnonymousSelector,
  setLaunchParams,
} from '.';
import type { LaunchParams } from '.';

function start(phone = { currentState: 'active', report: (_state: string) => {} }) {
  const container = new Container();
  container.bind(AppStateTracker, () => {
    const addEventListener = (listener: typeof phone.report) => (phone.report = listener);
    return Object.assign(phone, { addEventListener }) as unknown as AppStateTracker;
  });
  return createStore(container)[0];
}

test.each<[LaunchParams['url']['room'], string | undefined, string | undefined]>([
  ['demo', 'demo', undefined],
  ['demo@hall', 'demo', 'hall'],
  ['demo@hall@more', 'demo', 'hall'],
  ['@hall', '', 'hall'],
  ['', undefined, undefined],
  [undefined, undefined, undefined],
])('the launch room %j leads to room %j and hall %j', (room, roomName, hallId) => {
  const store = start();
  store.dispatch(setLaunchParams({ url: { room } }));
  expect(launchRoomNameSelector(store.getState())).toBe(roomName);
  expect(launchSessionHallIdSelector(store.getState())).toBe(hallId);
});

test.each<[string, Omit<LaunchParams, 'url'> | undefined, boolean, boolean]>([
  ['nothing yet', undefined, false, false],
  ['no user', {}, false, false],
  ['a signed-in user', { userInfo: { userKey: 'ana' }, joinIntent: 'call' }, false, false],
  ['an empty key', { userInfo: { userKey: '' }, joinIntent: 'kioskScreenShare' }, true, true],
])('with %s launched', (_name, launchParams, isAnonymous, isKioskShare) => {
  const store = start();
  if (launchParams) store.dispatch(setLaunchParams({ url: {}, ...launchParams }));
  expect(launchUserIsAnonymousSelector(store.getState())).toBe(isAnonymous);
  expect(launchJoinIntentIsKioskScreenShareSelector(store.getState())).toBe(isKioskShare);
});

test('the state follows the phone into the background and back, from the very start', () => {
  const phone = { currentState: 'background', report: (_state: string) => {} };
  const store = start(phone);
  expect(appInBackgroundSelector(store.getState())).toBe(true);
  phone.currentState = 'active';
  phone.report('active');
  expect(appInBackgroundSelector(store.getState())).toBe(false);
});

test('the host learns which address to open', async () => {
  const close = jest.spyOn(hostModules.ExternalApiModule, 'sendReadyToClose').mockImplementation();
  await start().dispatch(closeApp('https://meldo.test/thanks')).unwrap();
  expect(close).toHaveBeenCalledWith('https://meldo.test/thanks');
});
