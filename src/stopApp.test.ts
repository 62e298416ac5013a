/*
 * Checks that `disposeAll` gets to all four services although one throws, one rejects and one
 * never settles, and that just the two failures are logged.
 */
import { Container } from './shared/container';
import { SentryLogger } from './shared/reporting';
import { delay } from './shared/utilities';
import { disposeAll } from './stopApp';

test('a service that fails to end is reported and holds up none of the others', async () => {
  const logError = jest.spyOn(SentryLogger, 'logError').mockImplementation();
  const ended: string[] = [];
  const container = new Container();
  const makeService = (name: string, dispose: () => unknown) => {
    class Service {
      dispose = dispose;
    }
    container.bind(Service, () => {
      // Noted as the container makes the service, so the list shows the order in which
      // `disposeAll` asked.
      ended.push(name);
      return new Service();
    });
    return Service;
  };
  const failures = [new Error('socket'), new Error('camera')];
  disposeAll(container.get, [
    makeService('socket', () => {
      throw failures[0];
    }),
    makeService('camera', () => Promise.reject(failures[1])),
    makeService('sound', () => new Promise(() => undefined)),
    makeService('notices', () => undefined),
  ]);
  expect(ended).toEqual(['socket', 'camera', 'sound', 'notices']);
  // Failures arrive as promise rejections, so the log has them only after this pause.
  await delay(0);
  expect(logError.mock.calls).toEqual(failures.map(failure => [failure]));
});
