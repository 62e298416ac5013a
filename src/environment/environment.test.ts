import { DeviceEventEmitter, NativeModules } from 'react-native';
// @ts-expect-error It comes without types.
import PhoneSocket from 'react-native/Libraries/WebSocket/WebSocket';
import { deviceStorage } from '../shared/platform';
import { createClosableSocket } from './closableSocket';
import { describeUserAgent } from './userAgent';
import { KeyValueStorage } from './KeyValueStorage';
import '.';

test('the page understands what code for browsers asks of one', () => {
  const list = document.createElement('ul');
  list.innerHTML = '<li>Ana</li> and <li>Ben</li>';
  const body = document.documentElement.querySelector('body');
  body?.appendChild(list);
  expect(Array.from(list.children, item => item.textContent)).toEqual(['Ana', 'Ben']);
  expect(body?.querySelector('li')?.textContent).toBe('Ana');
  expect(list.querySelector('ul')).toBe(list);
  list.querySelector('li')?.remove();
  expect(list.innerHTML).toBe(' and <li>Ben</li>');
  expect(new XMLSerializer().serializeToString(list)).toBe('<ul> and <li>Ben</li></ul>');
  list.innerHTML = '';
  expect(list.childNodes.length).toBe(0);
  document.cookie = 'a=b';
});

test.each([
  [undefined, 'ReactNative/0.86.3 (android 34)'],
  ['Hermes', 'ReactNative/0.86.3 Hermes (android 34)'],
  ['ReactNative/0.86.3 (android 34)', 'ReactNative/0.86.3 (android 34)'],
])('the user agent %j becomes %j', (userAgent, expected) => {
  expect(describeUserAgent(userAgent, '0.86.3', 34)).toBe(expected);
});

test('the local storage keeps its entries for the next run, and its own keys apart', async () => {
  await deviceStorage.setItem('volume', 'not its own');
  await deviceStorage.setItem('@vantro-meet/volume', '5');
  await deviceStorage.setItem('@vantro-meet/name', 'Ana');
  const start = () => new KeyValueStorage({ storage: deviceStorage, prefix: '@vantro-meet/' });

  const storage = start();
  storage.removeItem('name');
  storage.setItem('song', 'waltz');
  await storage.initializing;
  expect(storage.getItem('volume')).toBe('5');

  const next = start();
  await next.initializing;
  expect([next.getItem('name'), next.getItem('song'), next.length]).toEqual([null, 'waltz', 2]);
});

test('a socket that was closed before it opened is closed when it does, and tells nobody', () => {
  const { connect, close } = NativeModules.WebSocketModule;
  const Socket = createClosableSocket(PhoneSocket);
  const opened: string[] = [];
  const connectTo = (name: string) => {
    const socket = new Socket(`wss://meldo.test/${name}`);
    socket.onopen = () => opened.push(name);
    const id: number = connect.mock.lastCall[3];
    return { socket, id, open: () => DeviceEventEmitter.emit('websocketOpen', { id }) };
  };
  const first = connectTo('first');
  const second = connectTo('second');
  first.socket.close();
  close.mockClear();
  first.open();
  second.open();
  expect(opened).toEqual(['second']);
  expect(close.mock.calls).toEqual([[1000, '', first.id]]);
});
