/*
 * Starts the module against a local service, without screens, and gives the test its store, its
 * container and a way to control the service. `startRun` first brings up the service and redirects
 * `fetch` and `WebSocket` to reach it, then looks up the user, builds the store and waits for
 * `startApp` and the socket. Every step that needs an end notes it in a shared list, which is
 * worked off after each test.
 */
import { Agent, request } from 'node:https';
import { text } from 'node:stream/consumers';
import { WebSocket } from 'ws';
import type { JournalEntry, JournalKind, Person } from '../../local-service/context';
import { startService } from '../../local-service/startService';
import { createContainer } from '../createContainer';
import { createStore } from '../createStore';
import { WebSocketManager } from '../shared/api';
import { startApp } from '../startApp';
import { stopApp } from '../stopApp';

// A busy machine takes its time to start a service.
jest.setTimeout(30_000);

const ends: (() => unknown)[] = [];
afterEach(async () => {
  // Last begun, first ended: `stopApp` still finds the network, then the agent goes, then the
  // service. `splice` empties the list beforehand, so the next test doesn't repeat these ends even
  // if one of them fails.
  for (const end of ends.splice(0).reverse()) await end();
});

/** One run of the module without its screens, for somebody whom a service of its own knows. */
export async function startRun(userName: string, room = 'demo') {
  const service = await startService();
  ends.push(() => service.close());
  // Has to come before the first `control`, which uses the replaced `fetch`.
  reachService();

  const control = async (method: string, path: string, data?: object) => {
    const body = data && JSON.stringify(data);
    const headers = data && { 'content-type': 'application/json' };
    const answer = await fetch(`${service.url}/control/${path}`, { method, headers, body });
    const answered = await answer.text();
    // An empty answer gives undefined, because `JSON.parse` would throw on it.
    return answered ? JSON.parse(answered) : undefined;
  };
  const { people }: { people: Person[] } = await control('GET', 'directory');
  // The name has to be in the directory; an unknown one makes this line throw.
  const { sessionToken, userInfo } = people.find(({ name }) => name === userName)!;

  const url = { serverURL: service.url, sessionToken, room };
  const container = createContainer(url);
  const [store, persistor] = createStore(container);
  ends.push(() => {
    persistor.pause();
    return store.dispatch(stopApp());
  });
  // `unwrap` turns a failed start into a rejection; without it the dispatch would resolve and the
  // test go on.
  await store.dispatch(startApp({ url, userInfo })).unwrap();
  const connected = () => container.get(WebSocketManager).sendSync('ping', undefined);
  await connected();

  return {
    ...store,
    getDependency: container.get,
    control,
    /** Resolves once the service hears the system socket. */
    connected,
    journal: (kind: JournalKind): Promise<JournalEntry[]> => control('GET', `journal?kind=${kind}`),
  };
}

/** The phone's network isn't there, and the service signs its own certificate. */
function reachService() {
  // On one connection requests arrive in their order.
  const agent = new Agent({ keepAlive: true, maxSockets: 1, rejectUnauthorized: false });
  ends.push(() => agent.destroy());

  globalThis.fetch = (address, { method, headers, body } = {}) =>
    new Promise((resolve, reject) => {
      // `Headers` accepts whichever form the caller used and yields the plain object that
      // `request` takes.
      const options = { agent, method, headers: Object.fromEntries(new Headers(headers)) };
      request(String(address), options, answer =>
        resolve({ status: answer.statusCode, text: () => text(answer) } as Response),
      )
        .on('error', reject)
        .end(body);
    });

  globalThis.WebSocket = class extends WebSocket {
    constructor(address: string) {
      super(address, { rejectUnauthorized: false });
      // An "error" event without a listener would be thrown by Node and could end the test run.
      this.on('error', () => undefined);
    }
  } as unknown as typeof globalThis.WebSocket;
}
