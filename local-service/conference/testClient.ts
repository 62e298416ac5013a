/*
 * Gives the tests a small XMPP client over WebSocket, and HTTPS calls to the control endpoints.
 * Each frame that arrives is parsed and queued; `next` takes from the queue or waits for more, and
 * `request` and `enter` send something and then wait in the same way. `connectPeople` reads the
 * session tokens from the directory first, so that tests can log people in by name.
 */
import { request } from 'node:https';
import { json } from 'node:stream/consumers';
import { type Element, parse } from 'ltx';
import WebSocket from 'ws';
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../../contract/signalling';
import { NS } from './stanzas';

/** An XMPP client for tests: it says what it is told to and waits for what it is asked for. */
export class TestClient {
  readonly nickname: string;
  private readonly received: Element[] = [];
  /**
   * One callback for each `next` that is waiting for a further frame.
   */
  private readonly waiting = new Set<() => void>();

  private constructor(
    private readonly socket: WebSocket,
    readonly room: string,
  ) {
    // Always eight characters: 0.5 is '0.8' in hex, which leaves '8' and is padded to '80000000'.
    this.nickname = Math.random().toString(16).slice(2, 10).padEnd(8, '0');
    socket.on('message', data => {
      // Queued before the waiting ones are woken, as they look into the queue again.
      this.received.push(parse(String(data)));
      this.waiting.forEach(look => look());
    });
  }

  /** Logs in; rejects with the condition of a refusal. */
  static async connect(
    serviceUrl: string,
    conferenceId: string,
    query: { sessionToken: string; pinCode?: string; ticketId?: string },
  ): Promise<TestClient> {
    const address = `${serviceUrl.replace('http', 'ws')}${SIGNALLING_PATH}`;
    const parameters = new URLSearchParams({ room: conferenceId, ...query });
    const socket = new WebSocket(`${address}?${parameters}`, 'xmpp', { rejectUnauthorized: false });
    const client = new TestClient(socket, `${conferenceId}@${MUC_DOMAIN}`);
    // The error listener stays after opening; a later error then reaches a settled promise instead
    // of being thrown for want of a listener.
    await new Promise((resolve, reject) => socket.on('open', resolve).on('error', reject));

    const open = `<open xmlns="${NS.framing}" to="${XMPP_DOMAIN}" version="1.0"/>`;
    client.send(open);
    client.send(`<auth xmlns="${NS.sasl}" mechanism="ANONYMOUS"/>`);
    const answer = await client.next(({ name }) => name === 'success' || name === 'failure');
    if (answer.name === 'failure') throw new Error(answer.getChildElements()[0]?.name);
    // After a successful login XMPP starts the stream anew, and only then can a resource be bound.
    client.send(open);
    await client.request(`<bind xmlns="${NS.bind}"/>`);
    return client;
  }

  send(frame: string) {
    this.socket.send(frame);
  }

  /** The first stanza not yet taken that fits; the ones before it are dropped. */
  async next(fits: (stanza: Element) => boolean): Promise<Element> {
    for (;;) {
      const index = this.received.findIndex(fits);
      // With the match at index 2, three stanzas leave the queue and the last of them is returned.
      const [stanza] = index === -1 ? [] : this.received.splice(0, index + 1).slice(-1);
      if (stanza) return stanza;
      // Nothing is awaited between the search and the registration of `look`, so no frame can slip
      // through unnoticed. Being woken doesn't mean that the new stanza fits, hence the loop.
      await new Promise<void>(resolve => {
        const look = () => {
          this.waiting.delete(look);
          resolve();
        };
        this.waiting.add(look);
      });
    }
  }

  async request(content: string, to = '', type = 'set'): Promise<Element> {
    const id = Math.random().toString(36).slice(2);
    this.send(`<iq type="${type}" id="${id}" ${to && `to="${to}"`}>${content}</iq>`);
    // Whatever arrived before the answer is dropped by `next`, so a test can't wait for it
    // afterwards.
    return this.next(stanza => stanza.attrs.id === id);
  }

  /** Resolves to the own presence, or to the error. */
  enter(elements = '', nickname = this.nickname): Promise<Element> {
    this.send(
      `<presence to="${this.room}/${nickname}"><x xmlns="${NS.muc}"/>${elements}</presence>`,
    );
    // Presences of people already in the room may come first and are dropped as well.
    return this.next(
      stanza => stanza.attrs.type === 'error' || stanza.attrs.from === `${this.room}/${nickname}`,
    );
  }

  close() {
    this.socket.close();
  }
}

/** The condition of an error stanza. */
export const conditionOf = (stanza: Element) =>
  stanza.getChild('error')?.getChildElements()[0]?.name;

/** Calls the service; its certificate is its own, which `fetch` wouldn't take. */
export function call(url: string, method = 'GET', body?: unknown): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const options = {
      method,
      rejectUnauthorized: false,
      headers: body ? { 'content-type': 'application/json' } : {},
    };
    request(url, options, response => {
      // An empty body isn't JSON, so parsing it would reject a call that succeeded.
      const isEmpty = response.statusCode === 204 || response.headers['content-length'] === '0';
      resolve(isEmpty ? undefined : json(response));
    })
      .on('error', reject)
      .end(body && JSON.stringify(body));
  });
}

/** By the names of the people whom the service knows. */
export async function readSessionTokens(serviceUrl: string): Promise<Record<string, string>> {
  const { people } = (await call(`${serviceUrl}/control/directory`)) as {
    people: { name: string; sessionToken: string }[];
  };
  return Object.fromEntries(people.map(({ name, sessionToken }) => [name, sessionToken]));
}

/** Lets people log in by name. */
export async function connectPeople(serviceUrl: string) {
  // Read once, so the returned function knows only the people who were in the directory at this
  // point.
  const sessionTokens = await readSessionTokens(serviceUrl);
  return (userName: string, conferenceId = 'demo-main', query = {}) => {
    // An unknown name still tries to log in, with a token that the service refuses.
    const sessionToken = sessionTokens[userName] ?? 'unknown';
    return TestClient.connect(serviceUrl, conferenceId, { sessionToken, ...query });
  };
}
