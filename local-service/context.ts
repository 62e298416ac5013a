import type { FastifyInstance } from 'fastify';
import type { WebSocket } from 'ws';
import type { Room as RoomRecord, SessionHall } from '../contract/records';

export interface ServiceOptions {
  port: number;
  /** Where the builds are: `host-page`, `web` (the module) and `gallery`. */
  dist: string;
  /** Metro's server, when the module is served with fast refresh. */
  metroPort?: number;
}

/** What every part of the service gets to work with. A part is a function `mount…(service)`. */
export interface ServiceContext {
  /** `https://127.0.0.1:8443`; set once the service listens. */
  readonly url: string;
  /** For routes: `/api/…` for the module, `/control/…` for tests. */
  readonly http: FastifyInstance;
  /** By name, as in `?user=anna`. */
  readonly people: ReadonlyMap<string, Person>;
  /** By `roomName`. The records may be changed in place; a reset brings the first ones back. */
  readonly rooms: ReadonlyMap<string, Room>;
  /** Lobby tickets that let their holder in: the `roomName` by ticket id. */
  readonly acceptedTickets: Map<string, string>;
  readonly journal: Journal;

  personByToken(sessionToken: string | null | undefined): Person | undefined;
  /** A conference belongs to a room (main or stage) or to one of its halls. */
  roomByConference(conferenceId: string): { room: Room; hall?: SessionHall } | undefined;
  isModerator(person: Person, room: Room): boolean;
  /** Who is in a conference. The part that runs the conferences puts its answer here. */
  occupantsOf(conferenceId: string): { nickname: string; person?: Person }[];

  /**
   * Sockets to this path (without the query) come here, already open: a browser can't see why an
   * upgrade was refused, so tell the error on the socket, then close it. The client's first
   * subprotocol is accepted. All sockets are closed on reset and when the service closes.
   */
  onSocket(path: string, opened: (socket: WebSocket, address: URL) => void): void;
  /** Whoever changes a room says so; `request` is what a control call asked for beside the change. */
  roomChanged(room: Room, request?: Record<string, unknown>): void;
  onRoomChange(listener: (room: Room, request: Record<string, unknown>) => void): void;
  /** What `POST /control/drop` cuts. Each part that serves such a connection enters itself. */
  readonly drops: Map<DroppedConnection, (userName: string, refuseForMs: number) => void>;

  /** `POST /control/reset`: everything back to the beginning. */
  onReset(reset: () => void | Promise<void>): void;
  onClose(close: () => void | Promise<void>): void;
}

export type DroppedConnection = 'system' | 'signalling' | 'channel' | 'media';

export interface Person {
  name: string;
  displayName: string;
  sessionToken: string;
  kind: 'user' | 'anonymous' | 'kiosk';
  /** As the host app hands it to the module. */
  userInfo: {
    userKey?: string;
    anonymousId?: string;
    displayName: string;
    isGuest?: boolean;
    email?: string;
  };
}

/** Fields that aren't known here are kept and returned: clients save settings by sending it all back. */
export type Room = RoomRecord &
  Required<
    Pick<RoomRecord, 'conferenceId' | 'moderators' | 'anonymousModerators' | 'sessionHalls'>
  > & { [unknownField: string]: unknown };

export type JournalKind =
  'request' | 'event' | 'presence' | 'message' | 'session' | 'bridge' | 'metric' | 'report';

export interface JournalEntry {
  n: number;
  /** Milliseconds since the epoch. */
  at: number;
  kind: JournalKind;
  /** The person's name; absent where the service can't tell. */
  user?: string;
  [field: string]: unknown;
}

export interface Journal {
  add(kind: JournalKind, user: string | undefined, fields: Record<string, unknown>): void;
  /** Entries later than number `after`, of one kind where it is named. */
  read(after?: number, kind?: string): JournalEntry[];
}
