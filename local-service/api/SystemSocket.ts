import type { WebSocket } from 'ws';
import {
  ACCESS_REVOKED,
  type ClientEvents,
  type FromClient,
  type FromService,
  SYSTEM_SOCKET_PATH,
  type ServiceEvents,
} from '../../contract/systemSocket';
import type { Person, ServiceContext } from '../context';

type EventHandler<Name extends keyof ClientEvents> = (
  person: Person,
  data: ClientEvents[Name],
) => boolean;

/** https://www.iana.org/assignments/websocket/websocket.xhtml#close-code-number */
const INVALID_MESSAGE = 1007;
const TRY_AGAIN_LATER = 1013;

/** On which the module hears what happens. */
export class SystemSocket {
  private readonly connections = new Map<WebSocket, Person>();
  /** Until when a person's new sockets are closed again. */
  private readonly refusals = new Map<string, number>();
  private readonly handlers = new Map<string, (person: Person, data: never) => boolean>();

  constructor(private readonly service: ServiceContext) {
    this.on('ping', () => true);
    service.onSocket(SYSTEM_SOCKET_PATH, socket => {
      socket.on('message', text => {
        try {
          this.receive(socket, JSON.parse(String(text)));
        } catch (error) {
          console.error('A message could not be handled', error);
          socket.close(INVALID_MESSAGE);
        }
      });
      socket.on('close', () => this.connections.delete(socket));
    });
    service.onReset(() => this.refusals.clear());
    service.drops.set('system', (userName, refuseForMs) => {
      this.refusals.set(userName, Date.now() + refuseForMs);
      for (const socket of this.socketsOf(userName)) socket.terminate();
    });
  }

  /** The handler says whether the event was successful. */
  on<Name extends keyof ClientEvents>(event: Name, handler: EventHandler<Name>) {
    this.handlers.set(event, handler as (person: Person, data: never) => boolean);
  }

  push<Name extends keyof ServiceEvents>(person: Person, event: Name, data: ServiceEvents[Name]) {
    for (const socket of this.socketsOf(person.name)) {
      this.send(socket, { event, data } as FromService);
    }
  }

  /** The session is over: whoever has its token can do nothing any more. */
  revoke(person: Person) {
    for (const socket of this.socketsOf(person.name)) socket.close(ACCESS_REVOKED);
  }

  private socketsOf(userName: string): WebSocket[] {
    return [...this.connections].filter(([, { name }]) => name === userName).map(([it]) => it);
  }

  private receive(socket: WebSocket, message: FromClient) {
    if ('authorize' in message) {
      const person = this.service.personByToken(message.authorize);
      if (!person) return socket.close(ACCESS_REVOKED);
      const isRefused = Date.now() < (this.refusals.get(person.name) ?? 0);
      this.record(person, 'in', 'authorize', { isRefused });
      if (isRefused) return socket.close(TRY_AGAIN_LATER);
      this.connections.set(socket, person);
      return this.send(socket, { authorized: true });
    }
    const person = this.connections.get(socket);
    if (!person) return socket.close(ACCESS_REVOKED);
    const { id, event, data } = message;
    this.record(person, 'in', event, data);
    const isSuccessful = this.handlers.get(event)?.(person, data as never) ?? false;
    this.send(socket, { acknowledges: id, isSuccessful });
  }

  private send(socket: WebSocket, message: FromService) {
    if ('event' in message) {
      const person = this.connections.get(socket);
      this.record(person, 'out', message.event, message.data);
    }
    socket.send(JSON.stringify(message));
  }

  private record(person: Person | undefined, direction: 'in' | 'out', name: string, data: unknown) {
    this.service.journal.add('event', person?.name, { direction, name, data });
  }
}
