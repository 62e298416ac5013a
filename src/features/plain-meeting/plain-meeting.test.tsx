/*
 * Checks the join and the hang-up in an environment that can render React Native. The first test
 * needs only the store and follows the launch params to the conference id passed to MeldoRtk. The
 * second mounts PlainMeetingScreen and sends HANG_UP as a device event, so the real addListener is
 * exercised too.
 */
import { act, render } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { Provider } from 'react-redux';
import { createContainer } from '../../createContainer';
import { createStore } from '../../createStore';
import { initTranslations } from '../../localization';
import { hostModules } from '../../shared/platform';
import { MeldoRtk } from '../../shared/rtk';
import { setLaunchParams } from '../app-lifecycle';
import { roomReceived } from '../room';
import { joinMeeting } from './asyncActions';
import { PlainMeetingScreen } from './ui/PlainMeetingScreen';

// Jest lifts this call above the imports, so the screen already gets the library's own mock, which
// needs no native module.
jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
);

test('whoever is invited to a session hall joins there', async () => {
  const container = createContainer();
  const joinConference = jest
    .spyOn(container.get(MeldoRtk), 'joinConference')
    .mockResolvedValue('us');
  const [{ dispatch }] = createStore(container);
  dispatch(setLaunchParams({ url: { room: 'demo@north' } }));
  dispatch(
    roomReceived({
      roomName: 'demo',
      conferenceId: 'demo-main',
      enableSessionHall: true,
      sessionHalls: [{ id: 'north', conferenceId: 'demo-north' }],
    }),
  );
  await dispatch(joinMeeting());
  expect(joinConference.mock.lastCall?.[0]).toMatchObject({ conferenceId: 'demo-north' });
});

test('the host can hang up', () => {
  initTranslations();
  const close = jest.spyOn(hostModules.ExternalApiModule, 'sendReadyToClose').mockImplementation();
  const [store] = createStore(createContainer());
  const { unmount } = render(
    <Provider store={store}>
      <PlainMeetingScreen />
    </Provider>,
  );
  // The event leads to leaveMeeting, and closeMeetingListener answers that by closing the app.
  act(() => DeviceEventEmitter.emit('HANG_UP'));
  expect(close).toHaveBeenCalledTimes(1);
  unmount();
  // A listener left behind would go on dispatching leaveMeeting for a screen that is gone.
  expect(DeviceEventEmitter.listenerCount('HANG_UP')).toBe(0);
});
