/*
 * Pins how server addresses with a port, with a path or without a scheme turn into the system
 * socket's address.
 */
import { getSystemSocketAddress } from './createContainer';

test.each([
  ['https://meldo.test', 'wss://meldo.test/system/ws/'],
  ['http://meldo.test:8443/http', 'wss://meldo.test:8443/http/system/ws/'],
  ['//meldo.test/', 'wss://meldo.test//system/ws/'],
  [undefined, ''],
])('the system socket of %s is at "%s"', (serverURL, address) => {
  expect(getSystemSocketAddress(serverURL)).toBe(address);
});
