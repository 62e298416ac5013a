/*
 * Puts the service together: creates an HTTPS server run by Fastify, builds the context that the
 * domains share, mounts them and then listens. The context gives access to the maps, the journal
 * and the lists of listeners and reset functions, which domains can add to while they are mounted.
 * WebSocket upgrades don't pass through Fastify's routes: they go to the opener registered for
 * their path, else to Metro where a port is set for it, else the socket is destroyed.
 */
import { createServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import Fastify from 'fastify';
import { WebSocketServer, type WebSocket } from 'ws';
import { localCertificate } from './certificate';
import type { Person, Room, ServiceContext, ServiceOptions } from './context';
import { firstPeople, firstRooms } from './directory';
import { domains } from './domains';
import { createJournal } from './journal';
import { forwardSocketToMetro } from './metro';

export interface RunningService {
  url: string;
  close(): Promise<void>;
}

/** Port 0, the default, takes a free one. */
export async function startService({
  port = 0,
  dist = path.join(__dirname, '../dist'),
  metroPort,
}: Partial<ServiceOptions> = {}): Promise<RunningService> {
  const certificate = await localCertificate();
  const http = Fastify({
    serverFactory: handler => createServer(certificate, handler),
    forceCloseConnections: true,
  });

  // Built only once, so session tokens outlast a reset, unlike the rooms.
  const people = new Map<string, Person>(firstPeople().map(person => [person.name, person]));
  const rooms = new Map<string, Room>();
  // Refills the same map instead of making another, because the domains keep the reference they
  // were mounted with.
  const openRooms = () => {
    rooms.clear();
    for (const room of firstRooms()) rooms.set(room.roomName, room);
  };
  openRooms();
  const acceptedTickets = new Map<string, string>();
  const journal = createJournal();
  const roomListeners: Parameters<ServiceContext['onRoomChange']>[0][] = [];
  const resets: (() => void | Promise<void>)[] = [];
  const sockets = new WebSocketServer({ noServer: true });
  const openers = new Map<string, (socket: WebSocket, address: URL) => void>();

  const service: ServiceContext = {
    // A getter, since the port is known only once the server listens; before that `address()`
    // returns null.
    get url() {
      return `https://127.0.0.1:${(http.server.address() as AddressInfo).port}`;
    },
    http,
    people,
    rooms,
    acceptedTickets,
    journal,
    personByToken: token => [...people.values()].find(person => person.sessionToken === token),
    roomByConference(id) {
      for (const room of rooms.values()) {
        if (room.conferenceId === id || room.stageConferenceId === id) return { room };
        const hall = room.sessionHalls.find(({ conferenceId }) => conferenceId === id);
        if (hall) return { room, hall };
      }
    },
    // Whoever has a `userKey` is looked up among `moderators` only; the `anonymousId` counts just
    // for those without one.
    isModerator: ({ userInfo: { userKey, anonymousId } }, room) =>
      userKey
        ? room.moderators.some(({ key }) => key === userKey)
        : room.anonymousModerators.some(moderator => moderator.anonymousId === anonymousId),
    occupantsOf: () => [],
    onSocket(socketPath, opened) {
      openers.set(socketPath, opened);
    },
    roomChanged(room, request = {}) {
      for (const listener of roomListeners) listener(room, request);
    },
    onRoomChange(listener) {
      roomListeners.push(listener);
    },
    drops: new Map(),
    onReset(reset) {
      resets.push(reset);
    },
    onClose(close) {
      http.addHook('preClose', async () => close());
    },
  };

  // `terminate` doesn't wait for a closing handshake, so a client that has stopped answering can't
  // hold up a reset or the shutdown.
  const closeSockets = () => sockets.clients.forEach(socket => socket.terminate());
  service.onClose(closeSockets);
  service.onReset(() => {
    closeSockets();
    openRooms();
    acceptedTickets.clear();
    journal.clear();
  });

  http.addHook('onRequest', async ({ url, ip }, reply) => {
    if (url.startsWith('/control/') && !/^(::ffff:)?127\.|^::1$/.test(ip)) {
      return reply.code(403).send();
    }
  });
  http.post('/control/reset', async (_request, reply) => {
    for (const reset of resets) await reset();
    reply.code(204);
  });
  // Awaited in turn and before `listen`, because Fastify accepts no new routes or hooks once it
  // has started.
  for (const mount of domains) await mount(service, { port, dist, metroPort });

  http.server.on('upgrade', (request, socket, head) => {
    const { url = '' } = request;
    // Anything can stand there, also what makes no address.
    const opened = openers.get(url.replace(/\?.*/, ''));
    // The path is looked up as plain text before any parsing: `//` would make `new URL` throw, but
    // here it merely finds no opener.
    if (opened) {
      sockets.handleUpgrade(request, socket, head, client => {
        // "close" follows, which is what the domains look at; unheard, the error ends the process.
        client.on('error', () => undefined);
        opened(client, new URL(url, service.url));
      });
    } else if (metroPort) {
      forwardSocketToMetro(request, socket, metroPort);
    } else {
      socket.destroy();
    }
  });
  await http.listen({ host: '127.0.0.1', port });
  return { url: service.url, close: () => http.close() };
}
