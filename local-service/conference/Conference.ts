import type { Element } from 'ltx';
import { CONFERENCING_NS, type ConferenceFailureReason, REPLACED } from '../../contract/signalling';
import type { Link } from '../bridge/MediaPath';
import type { Journal, Person, Room, ServiceContext } from '../context';
import { ConferenceRoom, type Farewell, type Occupant } from './ConferenceRoom';
import { Focus } from './Focus';
import { xml } from './stanzas';

export interface ConferenceSupport {
  journal: Journal;
  /** The person's way to the bridge. */
  linkOf(person: Person | undefined): Link;
}

/** How a conference can come to its end for everybody. */
export type ConferenceEnd = 'ended' | 'shut-down' | 'focus-left' | ConferenceFailureReason;

/** https://xmpp.org/extensions/xep-0045.html#registrar-statuscodes */
const KICKED = 307;
const SHUT_DOWN = 332;

/** A room with the focus in it. */
export class Conference {
  readonly room: ConferenceRoom;
  readonly focus: Focus;

  constructor(
    readonly id: string,
    /** The record of the room that the conference belongs to, be it as a session hall. */
    readonly record: Room,
    support: ConferenceSupport,
    /** Called when the last one has left. */
    private readonly onEnd: () => void,
  ) {
    this.room = new ConferenceRoom(id);
    this.focus = new Focus(this.room, support);
  }

  enter(occupant: Occupant, elements: Element[]) {
    this.focus.attend();
    this.room.enter(occupant, elements);
    this.focus.sessions.enter(occupant);
  }

  leave(occupant: Occupant, farewell?: Farewell) {
    this.room.leave(occupant, farewell);
    this.focus.sessions.leave(occupant);
    if (this.room.isEmpty) this.close();
  }

  /** Without an actor it was the service itself. */
  remove(occupant: Occupant, reason: string, actor?: Occupant, ...elements: Element[]) {
    const item = xml(
      'item',
      { affiliation: 'none', role: 'none' },
      actor && xml('actor', { nick: actor.nickname, jid: actor.connectionJid }),
      xml('reason', {}, reason),
    );
    this.leave(occupant, { elements, details: [item, xml('status', { code: KICKED })] });
  }

  /** The same person has come back from elsewhere. */
  replace(earlier: Occupant) {
    this.remove(earlier, 'Replaced', undefined, xml(REPLACED, { xmlns: CONFERENCING_NS }));
  }

  end(how: ConferenceEnd, reason = 'Ended by the service') {
    if (how === 'ended') this.sendOut(xml('destroy', {}, xml('reason', {}, reason)));
    else if (how === 'shut-down') this.sendOut(xml('status', { code: SHUT_DOWN }));
    else if (how === 'focus-left') this.focus.leave();
    else this.focus.fail(how);
  }

  /** For roles that were given or taken in the room's settings. */
  updateRoles(isModerator: ServiceContext['isModerator']) {
    for (const occupant of this.room.occupants.values()) {
      const { person } = occupant;
      if (!person || occupant.isModerator === isModerator(person, this.record)) continue;
      occupant.isModerator = !occupant.isModerator;
      this.room.announce(occupant);
    }
  }

  private sendOut(...details: Element[]) {
    this.room.close(...details);
    this.close();
  }

  close() {
    this.focus.close();
    this.onEnd();
  }
}
