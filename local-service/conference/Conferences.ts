import type { Element } from 'ltx';
import {
  CONFERENCE_REQUEST,
  CONFERENCING_NS,
  END_CONFERENCE,
  FOCUS_NICKNAME,
  MUC_DOMAIN,
  ROOM_METADATA,
  XMPP_DOMAIN,
} from '../../contract/signalling';
import type { Link } from '../bridge/MediaPath';
import type { Person, Room, ServiceContext } from '../context';
import type { ClientStream } from './ClientStream';
import { ConferenceRoom, type Occupant } from './ConferenceRoom';
import { Focus } from './Focus';
import { checkAdmission } from './admission';
import { NS, StanzaError, parseJid, replyTo, xml } from './stanzas';

export interface Conference {
  room: ConferenceRoom;
  focus: Focus;
  /** The record of the room that the conference belongs to. */
  record: Room;
}

/** All conferences, and the way of each stanza to the one concerned. */
export class Conferences {
  private readonly running = new Map<string, Conference>();

  constructor(
    private readonly service: ServiceContext,
    private readonly linkOf: (userName: string | undefined) => Link,
  ) {}

  /** Starts the conference where it isn't running; it ends when the last one leaves. */
  open(id: string): Conference {
    const running = this.running.get(id);
    if (running) return running;
    const record = this.service.roomByConference(id)?.room;
    if (!record) throw new StanzaError('item-not-found', 'No such conference');
    const room = new ConferenceRoom(id);
    const conference = {
      room,
      record,
      focus: new Focus(room, { journal: this.service.journal, linkOf: this.linkOf }),
    };
    this.running.set(id, conference);
    return conference;
  }

  handle(stanza: Element, client: ClientStream) {
    const to = parseJid(stanza.attrs.to ?? XMPP_DOMAIN);
    if (to.domain === MUC_DOMAIN && to.node) {
      if (stanza.is('presence')) this.handlePresence(stanza, client);
      else if (stanza.is('message')) this.handleMessage(stanza, client);
      else this.handleRoomRequest(stanza, client);
    } else if (stanza.is('iq') && to.domain === `${FOCUS_NICKNAME}.${XMPP_DOMAIN}`) {
      this.handleConferenceRequest(stanza, client);
    } else if (stanza.is('iq')) {
      handleServerRequest(stanza, client);
    }
  }

  /** The client's connection is gone. */
  drop(client: ClientStream) {
    for (const conference of this.running.values()) {
      const occupant = conference.room.occupantOf(client.jid);
      if (occupant) this.leave(conference, occupant);
    }
  }

  clear() {
    for (const { focus } of this.running.values()) focus.close();
    this.running.clear();
  }

  private handlePresence(stanza: Element, client: ClientStream) {
    const { node, resource } = parseJid(stanza.attrs.to);
    const { type = 'available' } = stanza.attrs;
    const elements = stanza.getChildElements();
    this.service.journal.add('presence', client.person?.name, {
      conference: node,
      occupant: resource,
      type,
      elements: Object.fromEntries(
        elements.map(element => [element.name, element.getText() || element.attrs]),
      ),
    });

    const occupant = this.running.get(node)?.room.occupantOf(client.jid);
    if (type === 'unavailable') {
      const conference = this.running.get(node);
      if (conference && occupant) this.leave(conference, occupant);
    } else if (type === 'available') {
      const conference = this.open(node);
      if (occupant) conference.room.update(occupant, elements);
      else this.enter(conference, resource, stanza, client);
    }
  }

  private enter(conference: Conference, nickname: string, stanza: Element, client: ClientStream) {
    const person = client.person as Person;
    const { room, focus, record } = conference;
    const isModerator = this.service.isModerator(person, record);
    checkAdmission(this.service, conference, {
      nickname,
      isModerator,
      pinCode:
        stanza.getChild('x', NS.muc)?.getChildText('password') ||
        client.address.searchParams.get('pinCode'),
      ticketId: client.address.searchParams.get('ticketId'),
    });
    const occupant: Occupant = {
      nickname,
      connectionJid: client.jid,
      userName: person.name,
      isModerator,
      elements: [],
      deliver: delivered => client.send(delivered),
    };
    room.enter(occupant, stanza.getChildElements());
    focus.occupantEntered(occupant);
  }

  private leave(conference: Conference, occupant: Occupant) {
    conference.room.leave(occupant);
    conference.focus.occupantLeft(occupant);
    if (!conference.room.isEmpty) return;
    conference.focus.close();
    this.running.delete(conference.room.id);
  }

  private handleMessage(stanza: Element, client: ClientStream) {
    const { conference, occupant } = this.whereIs(client, stanza);
    const { room } = conference;
    const { resource } = parseJid(stanza.attrs.to);
    this.service.journal.add('message', client.person?.name, {
      conference: room.id,
      to: resource,
      ...Object.fromEntries(stanza.getChildElements().map(({ name, ...child }) => [name, child])),
    });
    if (!resource) {
      if (stanza.getChild('subject') && !occupant.isModerator) throw new StanzaError('forbidden');
      return room.sendToAll(occupant, stanza);
    }
    const addressee = room.occupants.get(resource);
    if (!addressee) throw new StanzaError('item-not-found');
    room.relay(occupant, stanza, addressee);
  }

  private handleRoomRequest(iq: Element, client: ClientStream) {
    const { node, resource } = parseJid(iq.attrs.to);
    // What a room asks for is needed before entering it.
    if (!resource && iq.getChild('query', NS.discoInfo)) {
      const { room, record } = this.open(node);
      const features = [
        record.enableLobby ? 'muc_membersonly' : 'muc_open',
        record.securityType === 'pinCode' ? 'muc_passwordprotected' : 'muc_unsecured',
      ];
      return client.send(replyTo(iq, 'result', room.information(features)));
    }
    const { conference, occupant } = this.whereIs(client, iq);
    const { room } = conference;
    if (resource) {
      const addressee = room.occupants.get(resource);
      if (!addressee) throw new StanzaError('item-not-found');
      return room.relay(occupant, iq, addressee);
    }
    this.moderate(iq, conference, occupant);
    client.send(replyTo(iq, 'result'));
  }

  private moderate(iq: Element, conference: Conference, moderator: Occupant) {
    const { room, focus } = conference;
    const kick = iq.getChild('query', NS.mucAdmin)?.getChild('item');
    const metadata = iq.getChild(ROOM_METADATA, CONFERENCING_NS);
    const end = iq.getChild(END_CONFERENCE, CONFERENCING_NS);
    if (!kick && !metadata && !end) throw new StanzaError('service-unavailable');
    if (!moderator.isModerator) throw new StanzaError('forbidden', 'Only a moderator may do this');

    if (kick) {
      if (kick.attrs.role !== 'none') throw new StanzaError('service-unavailable');
      const occupant = room.kick(kick.attrs.nick, kick.getChildText('reason') ?? '', moderator);
      focus.occupantLeft(occupant);
    } else if (metadata) {
      room.setMetadata(metadata.attrs.key, parseJson(metadata.getText()));
    } else {
      this.end(conference, [xml('destroy', {}, xml('reason', {}, 'Ended by a moderator'))]);
    }
  }

  /** Everybody is out; `farewell` says why. */
  end({ room, focus }: Conference, farewell: Element[]) {
    room.close(farewell);
    focus.close();
    this.running.delete(room.id);
  }

  private handleConferenceRequest(iq: Element, client: ClientStream) {
    const request = iq.getChild(CONFERENCE_REQUEST, CONFERENCING_NS);
    if (!request) throw new StanzaError('service-unavailable');
    const { node } = parseJid(request.attrs.room);
    if (!this.service.roomByConference(node)) throw new StanzaError('item-not-found');
    const answer = xml(CONFERENCE_REQUEST, {
      xmlns: CONFERENCING_NS,
      room: request.attrs.room,
      ready: 'true',
      focus: `${FOCUS_NICKNAME}@${XMPP_DOMAIN}/${FOCUS_NICKNAME}`,
    });
    client.send(replyTo(iq, 'result', answer));
  }

  private whereIs(client: ClientStream, stanza: Element) {
    const conference = this.running.get(parseJid(stanza.attrs.to).node);
    const occupant = conference?.room.occupantOf(client.jid);
    if (!conference || !occupant) throw new StanzaError('not-acceptable', 'Not in this room');
    return { conference, occupant };
  }
}

function handleServerRequest(iq: Element, client: ClientStream) {
  const items = [MUC_DOMAIN, `${FOCUS_NICKNAME}.${XMPP_DOMAIN}`];
  if (iq.getChild('ping', NS.ping)) {
    client.send(replyTo(iq, 'result'));
  } else if (iq.getChild('query', NS.discoInfo)) {
    const features = [NS.discoInfo, NS.discoItems, NS.ping, CONFERENCING_NS];
    const query = xml(
      'query',
      { xmlns: NS.discoInfo },
      xml('identity', { category: 'server', type: 'im' }),
      ...features.map(feature => xml('feature', { var: feature })),
    );
    client.send(replyTo(iq, 'result', query));
  } else if (iq.getChild('query', NS.discoItems)) {
    const query = xml('query', { xmlns: NS.discoItems }, ...items.map(jid => xml('item', { jid })));
    client.send(replyTo(iq, 'result', query));
  } else if (iq.attrs.type === 'get' || iq.attrs.type === 'set') {
    throw new StanzaError('service-unavailable');
  }
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new StanzaError('bad-request', 'Not JSON');
  }
}
