import type { FastifyRequest } from 'fastify';
import type { Endpoint, PathParameters } from '../../contract/endpoint';
import { API_PATH } from '../../contract/endpoints';
import type { Person, Room, ServiceContext } from '../context';
import { SystemSocket } from './SystemSocket';

/** Thrown while a call is handled, it becomes the answer. */
export class Refusal extends Error {
  constructor(
    readonly statusCode: 400 | 401 | 403 | 404,
    message: string,
  ) {
    super(message);
  }
}

/** A path of the contract's table, as the routes of the service are written. */
export const routeOf = (path: string) => API_PATH + path.replace(/\$\{(\w+)\}/g, ':$1');

/** What a domain of the API gets to work with. */
export class Api {
  readonly socket: SystemSocket;
  private readonly visitors = new Map<string, Set<Person>>();
  private readonly visitListeners: ((person: Person, room: Room) => void)[] = [];

  constructor(readonly service: ServiceContext) {
    this.socket = new SystemSocket(service);
    service.onReset(() => this.visitors.clear());
  }

  /** Answers a call of the contract's table, for whoever has a session. */
  on<Path extends string, Query, Body, Answer>(
    { method, path }: Endpoint<Path, Query, Body, Answer>,
    answer: (call: Call<Path, Query, Body>) => Answer | Promise<Answer>,
  ) {
    const { http, personByToken } = this.service;
    http.route({
      method,
      url: routeOf(path),
      handler: async (request, reply) => {
        const person = personByToken(request.headers.authorization?.replace(/^Session /, ''));
        if (!person) throw new Refusal(401, 'No such session');
        const given = await answer(new Call(this.service, person, request));
        return given === undefined ? reply.code(204).send() : given;
      },
    });
  }

  /** Whoever has read a room's record hears what happens in the room. */
  visit(person: Person, room: Room) {
    const visitors = this.visitors.get(room.roomName) ?? new Set();
    this.visitors.set(room.roomName, visitors.add(person));
    for (const listener of this.visitListeners) listener(person, room);
  }

  onVisit(listener: (person: Person, room: Room) => void) {
    this.visitListeners.push(listener);
  }

  visitorsOf({ roomName }: Room): Person[] {
    return [...(this.visitors.get(roomName) ?? [])];
  }
}

/** One call of the API: what it asks for, and what its caller may do. */
export class Call<Path extends string, Query, Body> {
  readonly path: PathParameters<Path>;
  readonly query: Query;
  readonly body: Body;
  private readonly headers: FastifyRequest['headers'];

  constructor(
    private readonly service: ServiceContext,
    readonly person: Person,
    request: FastifyRequest,
  ) {
    this.path = request.params as PathParameters<Path>;
    this.query = request.query as Query;
    this.body = request.body as Body;
    this.headers = request.headers;
  }

  /** A session hall's room is named `room@hall`, and belongs to the record of the whole room. */
  room(name: string): Room {
    const [roomName = '', hallId] = name.split('@');
    const room = this.service.rooms.get(roomName);
    if (!room || (hallId && !room.sessionHalls.some(({ id }) => id === hallId))) {
      throw new Refusal(404, 'No such room');
    }
    return room;
  }

  moderatedRoom(name: string): Room {
    const room = this.room(name);
    if (!this.service.isModerator(this.person, room)) throw new Refusal(403, 'For moderators only');
    return room;
  }

  /** Whoever hasn't passed the PIN and the lobby is refused. */
  enteredRoom(name: string): Room {
    const room = this.room(name);
    if (!this.knowsPin(room)) throw new Refusal(403, 'Wrong PIN');
    const ticket = this.service.acceptedTickets.get(String(this.headers['x-enter-ticket']));
    const passesLobby =
      !room.enableLobby || ticket === room.roomName || this.service.isModerator(this.person, room);
    if (!passesLobby) throw new Refusal(403, 'The lobby decides who enters');
    return room;
  }

  knowsPin({ securityType, pinCode }: Room): boolean {
    return securityType !== 'pinCode' || this.headers['x-pin-code'] === pinCode;
  }
}
