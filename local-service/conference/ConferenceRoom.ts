import { randomUUID } from 'node:crypto';
import { type Element, clone } from 'ltx';
import {
  CONFERENCING_NS,
  FOCUS_NICKNAME,
  MEETING_ID_FIELD,
  MUC_DOMAIN,
  ROOM_METADATA,
} from '../../contract/signalling';
import { NS, StanzaError, xml } from './stanzas';

export interface Occupant {
  readonly nickname: string;
  readonly connectionJid: string;
  /** For the journal. */
  readonly userName?: string;
  isModerator: boolean;
  /** What the occupant says of itself in its presence. */
  elements: Element[];
  deliver(stanza: Element): void;
}

/** Elements that only the room or the focus may say. */
const isReserved = (element: Element) =>
  [NS.muc, NS.mucUser, CONFERENCING_NS].includes(element.getNS() ?? '');

/** A multi-user chat room (XEP-0045), with the focus among its occupants. */
export class ConferenceRoom {
  readonly jid: string;
  readonly meetingId = randomUUID();
  readonly occupants = new Map<string, Occupant>();
  private readonly metadata: Record<string, unknown> = {};

  constructor(readonly id: string) {
    this.jid = `${id}@${MUC_DOMAIN}`;
  }

  get isEmpty() {
    return [...this.occupants.keys()].every(nickname => nickname === FOCUS_NICKNAME);
  }

  occupantOf(connectionJid: string): Occupant | undefined {
    for (const occupant of this.occupants.values()) {
      if (occupant.connectionJid === connectionJid) return occupant;
    }
  }

  enter(occupant: Occupant, elements: Element[]) {
    if (this.occupants.has(occupant.nickname)) throw new StanzaError('conflict');
    for (const other of this.occupants.values()) {
      occupant.deliver(this.presenceOf(other, occupant));
    }
    this.occupants.set(occupant.nickname, occupant);
    this.update(occupant, elements);
    occupant.deliver(this.message(xml('subject')));
    occupant.deliver(this.metadataMessage());
  }

  /** Sends the occupant's presence to everybody, itself included. */
  announce(occupant: Occupant) {
    for (const other of this.occupants.values()) {
      other.deliver(this.presenceOf(occupant, other));
    }
  }

  update(occupant: Occupant, elements: Element[]) {
    occupant.elements = elements.filter(
      element =>
        !isReserved(element) && (occupant.isModerator || element.getName() !== 'startmuted'),
    );
    this.announce(occupant);
  }

  /** `farewell` says why, in the last presence. */
  leave(occupant: Occupant, ...farewell: Element[]) {
    if (this.occupants.get(occupant.nickname) !== occupant) return;
    const others = [...this.occupants.values()];
    this.occupants.delete(occupant.nickname);
    for (const other of others) other.deliver(this.lastPresenceOf(occupant, other, farewell));
  }

  kick(nickname: string, reason: string, by: Occupant): Occupant {
    const occupant = this.occupants.get(nickname);
    if (!occupant) throw new StanzaError('item-not-found');
    if (nickname === FOCUS_NICKNAME) throw new StanzaError('not-allowed');
    this.leave(
      occupant,
      xml(
        'item',
        { affiliation: 'none', role: 'none' },
        xml('actor', { nick: by.nickname, jid: by.connectionJid }),
        xml('reason', {}, reason),
      ),
      xml('status', { code: 307 }),
    );
    return occupant;
  }

  /** Everybody is out at once. */
  close(farewell: Element[]) {
    const occupants = [...this.occupants.values()];
    this.occupants.clear();
    for (const occupant of occupants) {
      occupant.deliver(this.lastPresenceOf(occupant, occupant, farewell));
    }
  }

  sendToAll(from: Occupant, message: Element) {
    for (const occupant of this.occupants.values()) this.relay(from, message, occupant);
  }

  /** Passes a stanza on from one occupant to another, with its true sender. */
  relay(from: Occupant, stanza: Element, to: Occupant) {
    const relayed = clone(stanza);
    relayed.attrs.from = `${this.jid}/${from.nickname}`;
    relayed.attrs.to = to.connectionJid;
    to.deliver(relayed);
  }

  setMetadata(key: string, value: unknown) {
    this.metadata[key] = value;
    for (const occupant of this.occupants.values()) occupant.deliver(this.metadataMessage());
  }

  information(features: string[]): Element {
    return xml(
      'query',
      { xmlns: NS.discoInfo },
      xml('identity', { category: 'conference', type: 'text', name: this.id }),
      ...[NS.muc, ...features].map(feature => xml('feature', { var: feature })),
      xml(
        'x',
        { xmlns: NS.dataForms, type: 'result' },
        field('FORM_TYPE', `${NS.muc}#roominfo`),
        field(MEETING_ID_FIELD, this.meetingId),
      ),
    );
  }

  private presenceOf(occupant: Occupant, reader: Occupant): Element {
    return xml(
      'presence',
      { from: `${this.jid}/${occupant.nickname}`, to: reader.connectionJid },
      ...occupant.elements,
      xml(
        'x',
        { xmlns: NS.mucUser },
        xml('item', {
          affiliation: occupant.isModerator ? 'owner' : 'none',
          role: occupant.isModerator ? 'moderator' : 'participant',
          jid: occupant.connectionJid,
        }),
        occupant === reader ? xml('status', { code: 110 }) : undefined,
      ),
    );
  }

  private lastPresenceOf(occupant: Occupant, reader: Occupant, farewell: Element[]): Element {
    const hasItem = farewell.some(element => element.name === 'item');
    return xml(
      'presence',
      {
        type: 'unavailable',
        from: `${this.jid}/${occupant.nickname}`,
        to: reader.connectionJid,
      },
      xml(
        'x',
        { xmlns: NS.mucUser },
        hasItem ? undefined : xml('item', { affiliation: 'none', role: 'none' }),
        ...farewell,
        occupant === reader ? xml('status', { code: 110 }) : undefined,
      ),
    );
  }

  private message(content: Element): Element {
    return xml('message', { type: 'groupchat', from: this.jid }, content);
  }

  private metadataMessage(): Element {
    return this.message(
      xml(ROOM_METADATA, { xmlns: CONFERENCING_NS }, JSON.stringify(this.metadata)),
    );
  }
}

function field(name: string, value: string) {
  return xml('field', { var: name }, xml('value', {}, value));
}
