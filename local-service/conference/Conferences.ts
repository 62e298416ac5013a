/*
 * Sends each client stanza where its address points: to a room as presence, message or request, to
 * the focus's domain as a request for a conference, and otherwise to the server's own answers.
 * Conferences start on demand through `open` and stay in `running` until they take themselves out.
 * Except for entering, room queries and conference requests, a client acts as the occupant that
 * belongs to its connection. Refusals are thrown as `StanzaError` to the caller of `handle`.
 */
import type { Element } from 'ltx';
import {
  CONFERENCE_REQUEST,
  CONFERENCING_NS,
  FOCUS_NICKNAME,
  MUC_DOMAIN,
  REPLACE_SESSION,
  XMPP_DOMAIN,
} from '../../contract/signalling';
import type { ServiceContext } from '../context';
import type { ClientStream } from './ClientStream';
import { Conference, type ConferenceSupport } from './Conference';
import type { Occupant } from './ConferenceRoom';
import { checkAdmission } from './admission';
import { JINGLE_NS, summariseJingle } from './jingle';
import { answerServerRequest, describeRoom, moderate } from './requests';
import { NS, StanzaError, parseJid, replyTo, summarise, xml } from './stanzas';

/** All conferences, and the way of each stanza to the one concerned. */
export class Conferences {
  readonly running = new Map<string, Conference>();

  constructor(
    private readonly service: ServiceContext,
    private readonly support: ConferenceSupport,
  ) {}

  /** Starts the conference where it isn't running; it ends when the last one leaves. */
  open(id: string): Conference {
    const running = this.running.get(id);
    if (running) return running;
    const record = this.service.roomByConference(id)?.room;
    if (!record) throw new StanzaError('item-not-found', 'No such conference');
    // The callback takes the conference out of the map, after which `open` builds a new one from
    // the room's record.
    const conference = new Conference(id, record, this.support, () => this.running.delete(id));
    this.running.set(id, conference);
    return conference;
  }

  handle(stanza: Element, client: ClientStream) {
    // A stanza without an address is meant for the server itself.
    const to = parseJid(stanza.attrs.to ?? XMPP_DOMAIN);
    // The room domain alone, without a node, names no room and falls through to the branches
    // below.
    if (to.domain === MUC_DOMAIN && to.node) {
      if (stanza.is('presence')) this.handlePresence(stanza, client);
      else if (stanza.is('message')) this.handleMessage(stanza, client);
      else this.handleRoomRequest(stanza, client);
    } else if (stanza.is('iq') && to.domain === `${FOCUS_NICKNAME}.${XMPP_DOMAIN}`) {
      this.handleConferenceRequest(stanza, client);
    } else if (stanza.attrs.type === 'get' || stanza.attrs.type === 'set') {
      // Results and errors end here without an answer, so a reply never sets off another reply. A
      // request for which there is no content gets an empty result.
      const answer = answerServerRequest(stanza);
      client.send(replyTo(stanza, 'result', ...(answer ? [answer] : [])));
    }
  }

  /** The client's connection is gone. */
  drop(client: ClientStream) {
    // Leaving may delete the conference from the map during the loop, which a Map's iterator
    // allows. The loop goes on after a hit, since one client can be in several conferences.
    for (const conference of this.running.values()) {
      const occupant = conference.room.occupantOf(client.jid);
      if (occupant) conference.leave(occupant);
    }
  }

  clear() {
    for (const conference of this.running.values()) conference.close();
  }

  private handlePresence(stanza: Element, client: ClientStream) {
    const { node, resource } = parseJid(stanza.attrs.to);
    // Presence without a type means available. Types other than the two handled below are
    // journalled and go no further.
    const { type = 'available' } = stanza.attrs;
    const elements = stanza.getChildElements();
    this.service.journal.add('presence', client.person?.name, {
      conference: node,
      occupant: resource,
      type,
      elements: summarise(elements),
    });

    // Found by connection, not by the nickname in the address, and without `open`, so that an
    // "unavailable" for a conference that isn't running doesn't start it.
    const occupant = this.running.get(node)?.room.occupantOf(client.jid);
    if (type === 'unavailable') {
      // Of all that the client sends along, only its status goes into the farewell.
      const status = stanza.getChild('status');
      if (occupant) this.running.get(node)?.leave(occupant, { elements: status ? [status] : [] });
    } else if (type === 'available') {
      const conference = this.open(node);
      // Presence from somebody already inside is a change of what he says of himself; admission
      // isn't checked again.
      if (occupant) conference.room.update(occupant, elements);
      else this.enter(conference, resource, stanza, client);
    }
  }

  private enter(conference: Conference, nickname: string, stanza: Element, client: ClientStream) {
    const { person, address } = client;
    if (!person) return;
    const isModerator = this.service.isModerator(person, conference.record);
    const password = stanza.getChild('x', NS.muc)?.getChildText('password');
    // Throws before the occupant exists, so a refused client leaves no trace in the room. `||`
    // makes an empty password fall back to the PIN in the connection's address.
    checkAdmission(this.service, conference, {
      nickname,
      isModerator,
      pinCode: password || address.searchParams.get('pinCode'),
      ticketId: address.searchParams.get('ticketId'),
    });
    // Has to be looked up before the newcomer is inside: afterwards a person without an earlier
    // session would be found as his own predecessor.
    const earlier =
      stanza.getChild(REPLACE_SESSION, CONFERENCING_NS) && conference.room.occupantFor(person);
    const occupant: Occupant = {
      nickname,
      connectionJid: client.jid,
      person,
      isModerator,
      isReplacing: !!earlier,
      elements: [],
      deliver: delivered => client.send(delivered),
    };
    // The newcomer enters first, with `isReplacing` already in his presence. If entering throws,
    // `replace` isn't reached and the earlier session stays as it was.
    conference.enter(occupant, stanza.getChildElements());
    if (earlier) conference.replace(earlier);
  }

  private handleMessage(stanza: Element, client: ClientStream) {
    const { room, occupant } = this.whereIs(client, stanza);
    const { resource } = parseJid(stanza.attrs.to);
    this.service.journal.add('message', client.person?.name, {
      conference: room.id,
      to: resource,
      elements: summarise(stanza.getChildElements()),
    });
    // A private message goes to the one named, or fails in `find` if he isn't there. The rule
    // about subjects below concerns messages to the whole room.
    if (resource) return room.relay(occupant, stanza, room.find(resource));
    if (stanza.getChild('subject') && !occupant.isModerator) throw new StanzaError('forbidden');
    room.relayToAll(occupant, stanza);
  }

  private handleRoomRequest(iq: Element, client: ClientStream) {
    const { node, resource } = parseJid(iq.attrs.to);
    // What a room asks of people has to be known before they enter.
    if (!resource && iq.getChild('query', NS.discoInfo)) {
      return client.send(replyTo(iq, 'result', describeRoom(this.open(node))));
    }
    const { conference, room, occupant } = this.whereIs(client, iq);
    // Results and errors are passed on here as well as requests. Requests to the focus take the
    // same way, because it is an occupant like the others.
    if (resource) {
      const jingle = iq.getChild('jingle', JINGLE_NS);
      if (jingle) {
        this.service.journal.add('session', client.person?.name, {
          conference: room.id,
          direction: 'in',
          to: resource,
          ...summariseJingle(jingle),
        });
      }
      return room.relay(occupant, iq, room.find(resource));
    }
    // Throws when the request is refused, so the empty result is sent only for what was carried
    // out.
    moderate(iq, conference, occupant);
    client.send(replyTo(iq, 'result'));
  }

  private handleConferenceRequest(iq: Element, client: ClientStream) {
    const request = iq.getChild(CONFERENCE_REQUEST, CONFERENCING_NS);
    if (!request) throw new StanzaError('service-unavailable');
    // Opened before the answer says "ready"; for an unknown room this throws and no such answer is
    // sent.
    this.open(parseJid(request.attrs.room).node);
    const answer = xml(CONFERENCE_REQUEST, {
      xmlns: CONFERENCING_NS,
      room: request.attrs.room,
      ready: 'true',
      focus: `${FOCUS_NICKNAME}@${XMPP_DOMAIN}/${FOCUS_NICKNAME}`,
    });
    client.send(replyTo(iq, 'result', answer));
  }

  /**
   * Being inside is judged by the connection alone, so a stanza to a room that the client hasn't
   * entered, or that isn't running, fails here.
   */
  private whereIs(client: ClientStream, stanza: Element) {
    const conference = this.running.get(parseJid(stanza.attrs.to).node);
    const occupant = conference?.room.occupantOf(client.jid);
    if (!conference || !occupant) throw new StanzaError('not-acceptable', 'Not in this room');
    return { conference, room: conference.room, occupant };
  }
}
