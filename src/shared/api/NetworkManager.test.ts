/*
 * Plays the device's network library by calling the listener that start() registered, then checks
 * what the manager answers and which changes it passes on to its subscriber.
 */
import { addEventListener } from '@react-native-community/netinfo';
import { NetworkManager } from './NetworkManager';

const wifi = { type: 'wifi', isConnected: true, details: { isConnectionExpensive: false } };
const cellular = { type: 'cellular', isConnected: true, details: { isConnectionExpensive: true } };
const none = { type: 'none', isConnected: false, details: null };

test('tells whether the device is online, over what, and how well', async () => {
  const manager = new NetworkManager();
  const statuses: string[] = [];
  manager.subscribe(status => statuses.push(status));
  manager.start();
  // The registered listener is the first argument of the latest addEventListener call, so start()
  // has to come before this.
  const report = jest.mocked(addEventListener).mock.lastCall![0] as (state: object) => void;

  // With isConnected still null nothing is known: the status stays 'unknown' and the subscriber
  // hears nothing.
  report({ type: 'unknown', isConnected: null, details: null });
  expect([manager.getStatus(), manager.isGoodConnection()]).toEqual(['unknown', false]);
  report(wifi);
  await manager.waitForReady();
  expect([manager.getNetworkType(), manager.isGoodConnection()]).toEqual(['wifi', true]);
  report(cellular);
  expect([manager.getNetworkType(), manager.isGoodConnection()]).toEqual(['cellular', false]);
  report(cellular);
  report(none);
  report(wifi);
  // Five reports since the unknown one give four entries. Wi-Fi to cellular counts although both
  // are online, because the type differs; the repeated cellular report changes nothing and is
  // dropped.
  expect(statuses).toEqual(['online', 'online', 'offline', 'online']);
});
