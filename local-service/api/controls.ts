import { randomUUID } from 'node:crypto';
import type { ServiceEvents } from '../../contract/systemSocket';
import type { Api } from './Api';

interface Push {
  /** One of the two says to whom. */
  user?: string;
  room?: string;
  name: keyof ServiceEvents;
  data?: unknown;
}

/** The control calls that concern the system socket. */
export function mountControls(api: Api) {
  const { service, socket } = api;
  const { http, people, rooms, drops } = service;

  http.post<{ Body: Push }>('/control/push', async ({ body }, reply) => {
    const { user = '', room: roomName = '', name, data } = body;
    const person = people.get(user);
    const room = rooms.get(roomName);
    if (!person && !room) return reply.code(404).send();
    const addressees = person ? [person] : api.visitorsOf(room!);
    for (const addressee of addressees) socket.push(addressee, name, data as never);
    return reply.code(204).send();
  });

  http.post<{ Body: { user: string } }>('/control/revoke', async ({ body }, reply) => {
    const person = people.get(body.user);
    if (!person) return reply.code(404).send();
    // The old token is worth nothing now; a new start of the module gets the new one.
    person.sessionToken = randomUUID();
    socket.revoke(person);
    drops.get('signalling')?.(person.name, 0);
    return reply.code(204).send();
  });
}
