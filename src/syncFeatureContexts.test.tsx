/*
 * Checks how switches get from the launch parameters into the feature flags, and from a
 * `FeatureContextManager` to screens and listeners. The first test goes through a real container
 * and store, so the action listeners have to be attached there for it to pass. The other two build
 * a manager of their own and change its state directly.
 */
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { createContainer } from './createContainer';
import { createStore } from './createStore';
import { setLaunchParams } from './features/app-lifecycle';
import {
  CloudRecordingEnabledGate,
  conferenceRecordingContext,
} from './features/conference-recording';
import { messengerRoomContext, useMessengerRoomFlags } from './features/messenger-room';
import { powerConsumptionContext } from './features/power-consumption';
import { FeatureContextManager, FeatureContextManagerProvider } from './shared/feature-contexts';
import { deviceInfo } from './shared/platform';

test.each([
  [' 2.5.0 ', true],
  ['2.4.9', true],
  ['2.5.1', false],
  ['latest', false],
  [' ', false],
  [undefined, false],
])('reports that begin with app version %j in 2.5.0: %j', (version, isOn) => {
  jest.spyOn(deviceInfo, 'getAppVersion').mockReturnValue('2.5.0');
  const container = createContainer();
  const [store] = createStore(container);
  const launch = (enablePowerConsumptionReportFromVersion?: string) =>
    store.dispatch(setLaunchParams({ url: {}, enablePowerConsumptionReportFromVersion }));
  // Turns the flag on first, since 2.5.0 is later than 1. The rows that expect false thus show
  // that a second launch switches it off again, not merely that it starts off.
  launch('1');
  launch(version);
  const features = container.get(FeatureContextManager.withContext(powerConsumptionContext));
  expect(features.getFlag('powerConsumption', 'enableSending')).toBe(isOn);
});

test('screens follow the switches', () => {
  const manager = new FeatureContextManager([conferenceRecordingContext, messengerRoomContext]);
  const MessengerFlags = () => <Text>{useMessengerRoomFlags().join()}</Text>;
  render(
    <FeatureContextManagerProvider featureManager={manager}>
      <MessengerFlags />
      <CloudRecordingEnabledGate>
        <Text>Record</Text>
      </CloudRecordingEnabledGate>
    </FeatureContextManagerProvider>,
  );
  const update = (changes: Parameters<typeof manager.updateState>[0]) =>
    act(() => manager.updateState(changes));
  update({ messengerRoom: { enabled: true }, conferenceRecording: { enabled: true } });
  expect(screen.getByText('true,false')).toBeOnTheScreen();
  // `enabled` alone doesn't open this gate; it takes the cloud switch below.
  expect(screen.queryByText('Record')).toBeNull();
  update({ conferenceRecording: { enableCloudRecording: true } });
  expect(screen.getByText('Record')).toBeOnTheScreen();
});

test('a listener hears the value at once, then every change until it has enough', () => {
  const manager = new FeatureContextManager([conferenceRecordingContext]);
  const heard: boolean[] = [];
  const update = (enabled: boolean | undefined) =>
    manager.updateState({ conferenceRecording: { enabled } });
  update(true);
  const { unsubscribe } = manager.addFlagListener('conferenceRecording', 'enabled', value =>
    heard.push(value),
  );
  // Of these three just one is heard: a repeated true is no change, and undefined and false
  // together bring a single false.
  [true, undefined, false].forEach(update);
  unsubscribe();
  // Comes after the end of the subscription, so it must not show up in the list.
  update(true);
  expect(heard).toEqual([true, false]);
});
