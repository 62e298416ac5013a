/*
 * Lets HTTP control calls disturb and populate running conferences: cutting connections, worsening
 * a person's link, adding scripted participants and sending offers in their name. Most calls go by
 * a user's name, which `placesOf` turns into occupants and bridge connections, or by a room's
 * name, which `findConference` turns into a conference. Room changes arrive through `onRoomChange`
 * and act on conferences that are already running.
 */
import { randomUUID } from 'node:crypto';
import { type Link, goodLink } from '../bridge/MediaPath';
import type { ServiceContext } from '../context';
import type { ClientStream } from './ClientStream';
import type { Conference, ConferenceEnd } from './Conference';
import type { Conferences } from './Conferences';
import { type Script, ScriptedPeople } from './ScriptedPeople';
import { JINGLE_NS, writeOffer } from './jingle';
import { xml } from './stanzas';

/** Beside a room's fields, what `PATCH /control/rooms/{room}` may ask for its conference. */
interface ConferenceChange {
  /** Of the room's main conference unless it is named. */
  id?: string;
  end?: ConferenceEnd;
  /** What the focus says about the conference. */
  properties?: Record<string, string>;
}

const script = {
  name: { type: 'string' },
  properties: { type: 'object' },
  media: { type: 'array', items: { enum: ['audio', 'camera', 'desktop'] } },
};

interface Parts {
  conferences: Conferences;
  streams: ReadonlySet<ClientStream>;
  /**
   * The calls below change the returned object in place, so it has to be the one that the person's
   * connections use.
   */
  linkOf(userName: string): Link;
  /** Until when the person's signalling sockets are closed at once. */
  refusals: Map<string, number>;
}

/** The control calls that concern conferences. */
export function mountControls(
  service: ServiceContext,
  { conferences, streams, linkOf, refusals }: Parts,
) {
  const { http, rooms, drops } = service;
  const people = new ScriptedPeople();
  // Besides forgetting the participants, this starts the numbering of their names again at 1.
  service.onReset(() => people.clear());

  /** `room` is a room's name, `room@hall`, or a conference id. */
  const findConference = (name: string): Conference | undefined => {
    // "team" means the room's main conference and "team@h1" its hall with the id h1. Where no such
    // place is found, the whole name is taken for a conference id.
    const [roomName = '', hallId] = name.split('@');
    const room = rooms.get(roomName);
    const place = hallId ? room?.sessionHalls.find(({ id }) => id === hallId) : room;
    const id = place?.conferenceId ?? name;
    // Asked first because `open` throws for an unknown id, whereas callers here expect undefined
    // and answer 404.
    return service.roomByConference(id) && conferences.open(id);
  };

  // Gives one entry per occupant, as the same person may be in several conferences or in one of
  // them twice. Scripted participants have no `person` and aren't found.
  const placesOf = (userName: string) =>
    [...conferences.running.values()].flatMap(conference =>
      [...conference.room.occupants.values()]
        .filter(({ person }) => person?.name === userName)
        .map(occupant => ({
          conference,
          occupant,
          connection: conference.focus.sessions.bridge.connectionOf(occupant.nickname),
        })),
    );

  drops.set('signalling', (userName, refuseForMs) => {
    // Set before the streams end, so that a client that reconnects at once is already refused.
    refusals.set(userName, Date.now() + refuseForMs);
    for (const stream of streams) if (stream.person?.name === userName) stream.end('reset');
  });
  drops.set('channel', (userName, refuseForMs) => {
    // The ban is in place before the open channels close, for the same reason as with signalling.
    linkOf(userName).noChannelUntil = Date.now() + refuseForMs;
    for (const { connection } of placesOf(userName)) connection?.closeChannel();
  });
  // Without a time the present session is lost, and a new one finds its way.
  drops.set('media', (userName, refuseForMs) => {
    if (refuseForMs) linkOf(userName).cutUntil = Date.now() + refuseForMs;
    else for (const { connection } of placesOf(userName)) connection?.cut();
  });

  http.post<{ Body: Partial<Link> & { user: string } }>(
    '/control/link',
    {
      schema: {
        body: {
          type: 'object',
          required: ['user'],
          additionalProperties: false,
          properties: {
            user: { type: 'string' },
            delayMs: { type: 'number', minimum: 0 },
            loss: { type: 'number', minimum: 0, maximum: 1 },
            bitrate: { type: 'number', minimum: 0 },
          },
        },
      },
    },
    async ({ body: { user, ...link } }, reply) => {
      // `goodLink()` comes before the request's values, so a call doesn't build on the last one:
      // with only `loss` given, delay and bitrate go back to those of a good link.
      Object.assign(linkOf(user), goodLink(), link);
      reply.code(204);
    },
  );

  http.post<{ Body: Script & { room: string; count?: number } }>(
    '/control/people',
    {
      schema: {
        body: {
          type: 'object',
          required: ['room'],
          additionalProperties: false,
          properties: {
            room: { type: 'string' },
            count: { type: 'integer', minimum: 1, maximum: 1000 },
            ...script,
          },
        },
      },
    },
    async ({ body: { room, count = 1, ...rest } }, reply) => {
      const conference = findConference(room);
      if (!conference) return reply.code(404).send();
      // They enter one after another from the same script. Without a name in it each gets a number
      // of its own, and the answer lists the nicknames, which are the ids for changing and
      // removing them.
      return Array.from({ length: count }, () => people.add(conference, rest).nickname);
    },
  );
  http.patch<{ Params: { id: string }; Body: Script }>(
    '/control/people/:id',
    { schema: { body: { type: 'object', additionalProperties: false, properties: script } } },
    async ({ params, body }, reply) => {
      reply.code(people.change(params.id, body) ? 204 : 404);
    },
  );
  http.delete<{ Params: { id: string } }>('/control/people/:id', async ({ params }, reply) => {
    reply.code(people.remove(params.id) ? 204 : 404);
  });

  http.post<{ Body: { user: string; from: 'stranger' | 'peer' } }>(
    '/control/offer',
    {
      schema: {
        body: {
          type: 'object',
          required: ['user', 'from'],
          additionalProperties: false,
          properties: { user: { type: 'string' }, from: { enum: ['stranger', 'peer'] } },
        },
      },
    },
    async ({ body: { user, from } }, reply) => {
      // For a user in several places, the first one found gets the offer.
      const [place] = placesOf(user);
      if (!place) return reply.code(404).send();
      const { conference, occupant } = place;
      // Stays in the room after the offer, so its nickname is returned for the caller to remove
      // it.
      const stranger = people.add(conference, { name: 'Stranger' });
      const jingle = xml(
        'jingle',
        { xmlns: JINGLE_NS, action: 'session-initiate', sid: randomUUID() },
        ...(from === 'stranger' ? offerAsFocus() : offerAsPeer()),
      );
      const iq = xml('iq', { type: 'set', id: 'offer' }, jingle);
      // `relay` gives the stanza the stranger's address, so the sender tells the client that this
      // isn't the focus. The client's reply goes back to the stranger, who drops it.
      conference.room.relay(stranger, iq, occupant);
      return [stranger.nickname];
    },
  );

  service.onRoomChange((record, request) => {
    for (const conference of conferences.running.values()) {
      // Compares the record itself, so every running conference that belongs to it gets its roles
      // checked again, not just the one named in the request.
      if (conference.record === record) conference.updateRoles(service.isModerator);
    }
    const { id, end, properties } = (request.conference ?? {}) as ConferenceChange;
    // Looked up without `open`: for a conference that isn't running, properties and end have no
    // effect.
    const conference = conferences.running.get(id ?? record.conferenceId);
    // Comes before the end, so that those inside still hear of the new properties.
    if (properties) conference?.focus.setProperties(properties);
    if (end) conference?.end(end);
  });
}

/**
 * Has the form that `writeOffer` otherwise gets from an opened connection, with fixed values and
 * no sources, so that no connection of the bridge is needed for such an offer.
 */
const NOBODY = {
  transport: {
    ufrag: 'nobody',
    pwd: 'nobody-answers-under-this-name',
    fingerprint: { hash: 'sha-256', value: Array(32).fill('00').join(':') },
  },
  port: 9,
  sources: [],
};

const offerAsFocus = () => writeOffer(NOBODY);

/** As one participant offers another a direct session. */
function offerAsPeer() {
  // Keeps the contents alone, dropping whatever else the focus puts into an offer, and names them
  // by position: the first becomes "0", the second "1".
  const contents = writeOffer(NOBODY).filter(({ name }) => name === 'content');
  contents.forEach((content, index) => (content.attrs.name = String(index)));
  return contents;
}
