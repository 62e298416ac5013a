/*
 * Sends one warning through the installed transport and compares the line that the host's log
 * receives.
 */
import { hostModules } from '../platform';
import { transports } from '../../testing/playedLibrary';
import { loadLibrary } from './library';
import { initLogging } from './logging';

test('the host’s log gets everything but secrets', async () => {
  const write = jest.fn();
  jest.spyOn(hostModules, 'LogBridgeModule', 'get').mockReturnValue({ write });
  await loadLibrary();
  initLogging();
  // The second call must not add another transport, or each line would be written twice.
  initLogging();
  expect(transports.size).toBe(1);

  const address = 'wss://meldo.test/?room=a&sessionToken=T0&pinCode=12&ticketId=T1';
  const failure = Object.assign(new Error(`No way to ${address}`), {
    stack: 'first',
    // A cause may be a function; the stack of the error it returns is expected after "Caused by".
    cause: () => Object.assign(new TypeError(), { stack: 'second' }),
  });
  const itself: Record<string, unknown> = {};
  itself.itself = itself;
  const [transport] = transports;
  transport!.warn!('[logger]', 'text', 5, undefined, { address, pinCode: '12' }, failure, itself);

  const masked =
    'wss://meldo.test/?room=a&sessionToken=[Filtered]&pinCode=[Filtered]&ticketId=[Filtered]';
  // The logger's name is gone, and the error's code is absent because JSON.stringify skips
  // undefined.
  expect(write.mock.calls).toEqual([
    [
      'warn',
      `text 5 undefined {"address":"${masked}","pinCode":"[Filtered]"} ` +
        `Error(Error){"message":"No way to ${masked}","stack":"first\\nCaused by: second"} ` +
        '[object with circular refs?]',
    ],
  ]);
});
