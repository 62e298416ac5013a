/*
 * Keeps the occupants of one chat room by nickname and turns each change among them into presence
 * stanzas. `enter`, `update`, `leave` and `close` work on the shared `occupants` map, and whether
 * the map changes before or after the stanzas are delivered decides who hears what. What leaves
 * the room goes through an occupant's `deliver` callback, so clients, the focus and scripted
 * participants are treated alike. Relayed stanzas get their sender's room address here, and the
 * metadata goes out as one whole record.
 */
import { randomUUID } from 'node:crypto';
import { type Element, clone } from 'ltx';
import {
  CONFERENCING_NS,
  FOCUS_NICKNAME,
  MUC_DOMAIN,
  OCCUPANT,
  REPLACES,
  ROOM_METADATA,
  START_MUTED_NS,
} from '../../contract/signalling';
import type { Person } from '../context';
import { NS, StanzaError, xml } from './stanzas';

export interface Occupant {
  readonly nickname: string;
  /**
   * `occupantOf` recognises a client by this, and stanzas to the occupant are addressed to it.
   */
  readonly connectionJid: string;
  /** Absent for the focus and for scripted participants. */
  readonly person?: Person;
  /**
   * Decides what `update` lets through and which role the presence shows. Changing it alone tells
   * nobody; that takes another `announce`.
   */
  isModerator: boolean;
  /** An earlier session of the same person is over. */
  isReplacing?: boolean;
  /** What the occupant says of itself in its presence. */
  elements: Element[];
  /**
   * Called from within the room's loops, so it may call back into the room before the loop goes
   * on, as the focus does when it answers a request.
   */
  deliver(stanza: Element): void;
}

/** Why somebody is out, as his last presence says it. */
export interface Farewell {
  elements?: Element[];
  /** In the room's own part (XEP-0045). */
  details?: Element[];
}

/** https://xmpp.org/extensions/xep-0045.html#registrar-statuscodes */
const OWN_PRESENCE = 110;

/** Elements that only the room or the focus may say. */
const isReserved = (element: Element) =>
  [NS.muc, NS.mucUser, CONFERENCING_NS].includes(element.getNS() ?? '');

/** A multi-user chat room (XEP-0045), with the focus among its occupants. */
export class ConferenceRoom {
  readonly jid: string;
  /**
   * New with every room object, whereas `jid` follows from the id and stays the same.
   */
  readonly meetingId = randomUUID();
  readonly occupants = new Map<string, Occupant>();
  private readonly metadata: Record<string, unknown> = {};

  constructor(readonly id: string) {
    this.jid = `${id}@${MUC_DOMAIN}`;
  }

  get isEmpty() {
    // True for a map without entries as well, so the room counts as empty whether or not the focus
    // is still there.
    return [...this.occupants.keys()].every(nickname => nickname === FOCUS_NICKNAME);
  }

  jidOf({ nickname }: Occupant) {
    return `${this.jid}/${nickname}`;
  }

  occupantOf(connectionJid: string): Occupant | undefined {
    for (const occupant of this.occupants.values()) {
      if (occupant.connectionJid === connectionJid) return occupant;
    }
  }

  occupantFor(person: Person): Occupant | undefined {
    // Compares the object itself, not a name or key. With several sessions of one person, the one
    // that entered first is found.
    return [...this.occupants.values()].find(occupant => occupant.person === person);
  }

  find(nickname: string): Occupant {
    const occupant = this.occupants.get(nickname);
    if (!occupant) throw new StanzaError('item-not-found', 'Nobody of this name is here');
    return occupant;
  }

  enter(occupant: Occupant, elements: Element[]) {
    if (this.occupants.has(occupant.nickname)) throw new StanzaError('conflict');
    // The newcomer isn't in the map yet, so it first hears of the others. Its own presence follows
    // through `update`, and only then the subject and the metadata; XEP-0045 has clients expect
    // this order.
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
    // The new list replaces the old one whole. Reserved elements are dropped so that nobody can
    // speak for the room or the focus, and elements in `START_MUTED_NS` are kept from moderators
    // only.
    occupant.elements = elements.filter(
      element =>
        !isReserved(element) && (occupant.isModerator || element.getNS() !== START_MUTED_NS),
    );
    this.announce(occupant);
  }

  leave(occupant: Occupant, farewell: Farewell = {}) {
    // Compares the occupant and not just the nickname: a second call, or one for somebody whose
    // nickname has since passed to another, changes nothing and sends nothing.
    if (this.occupants.get(occupant.nickname) !== occupant) return;
    // Copied before the deletion, so that the one who leaves also gets the last presence, with
    // status 110 marking it as its own.
    const readers = [...this.occupants.values()];
    this.occupants.delete(occupant.nickname);
    for (const reader of readers) reader.deliver(this.lastPresenceOf(occupant, reader, farewell));
  }

  /** Everybody is out at once. */
  close(...details: Element[]) {
    // The map is emptied before anything is delivered, so whatever a delivery sets off finds
    // nobody here. Each occupant hears of its own exit and not of the others'.
    const occupants = [...this.occupants.values()];
    this.occupants.clear();
    for (const occupant of occupants) {
      occupant.deliver(this.lastPresenceOf(occupant, occupant, { details }));
    }
  }

  relayToAll(from: Occupant, message: Element) {
    for (const occupant of this.occupants.values()) this.relay(from, message, occupant);
  }

  /** Passes a stanza on from one occupant to another, with its true sender. */
  relay(from: Occupant, stanza: Element, to: Occupant) {
    // One message may go to many, each with another `to`, so the original stays untouched.
    // Overwriting `from` keeps a client from posing as somebody else.
    const relayed = clone(stanza);
    relayed.attrs.from = this.jidOf(from);
    relayed.attrs.to = to.connectionJid;
    to.deliver(relayed);
  }

  setMetadata(key: string, value: unknown) {
    this.metadata[key] = value;
    for (const occupant of this.occupants.values()) occupant.deliver(this.metadataMessage());
  }

  private presenceOf(occupant: Occupant, reader: Occupant): Element {
    return xml(
      'presence',
      { from: this.jidOf(occupant), to: reader.connectionJid },
      ...occupant.elements,
      occupant.person && describePerson(occupant.person),
      occupant.isReplacing ? xml(REPLACES, { xmlns: CONFERENCING_NS }) : undefined,
      xml(
        'x',
        { xmlns: NS.mucUser },
        xml('item', {
          affiliation: occupant.isModerator ? 'owner' : 'none',
          role: occupant.isModerator ? 'moderator' : 'participant',
          jid: occupant.connectionJid,
        }),
        occupant === reader ? xml('status', { code: OWN_PRESENCE }) : undefined,
      ),
    );
  }

  private lastPresenceOf(
    occupant: Occupant,
    reader: Occupant,
    { elements = [], details = [] }: Farewell,
  ): Element {
    // An item among the details takes the place of the default one, so that the two don't stand
    // side by side.
    const hasItem = details.some(({ name }) => name === 'item');
    return xml(
      'presence',
      { type: 'unavailable', from: this.jidOf(occupant), to: reader.connectionJid },
      ...elements,
      xml(
        'x',
        { xmlns: NS.mucUser },
        hasItem ? undefined : xml('item', { affiliation: 'none', role: 'none' }),
        ...details,
        occupant === reader ? xml('status', { code: OWN_PRESENCE }) : undefined,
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

/** What he can't say himself. */
function describePerson({ userInfo, displayName }: Person) {
  // `??` falls back to the anonymous id when the key is null or undefined, but not when it is an
  // empty string.
  const user = { id: userInfo.userKey ?? userInfo.anonymousId, name: displayName };
  return xml(OCCUPANT, { xmlns: CONFERENCING_NS }, JSON.stringify({ user }));
}
