/*
 * Gives the conference an occupant without a connection: the room's stanzas come straight into
 * `receive`. A mute request is passed on to the one concerned, and a jingle stanza goes to the
 * `MediaSessions`, whose own messages come back through the `send` callback and leave as numbered
 * requests. The occupant's presence carries the conference's properties and versions, and has to
 * be described and announced again whenever these change.
 */
import type { Element } from 'ltx';
import {
  CONFERENCE_FAILURE,
  CONFERENCE_PROPERTIES,
  CONFERENCING_NS,
  type ConferenceFailureReason,
  FOCUS_NICKNAME,
  MUTE,
  VERSIONS,
  XMPP_DOMAIN,
} from '../../contract/signalling';
import type { ConferenceSupport } from './Conference';
import type { ConferenceRoom, Occupant } from './ConferenceRoom';
import { MediaSessions } from './MediaSessions';
import { JINGLE_NS } from './jingle';
import { StanzaError, parseJid, replyTo, xml } from './stanzas';

const COMPONENT_VERSIONS = { focus: '1.0.0', bridge: '1.0.0' };

/** The service's own occupant of a conference: it offers media sessions and carries out mutes. */
export class Focus {
  sessions: MediaSessions;
  private readonly occupant: Occupant;
  private requestCount = 0;
  /**
   * Field initialisers run before the constructor's body, which already needs this for
   * `describeConference`.
   */
  private properties: Record<string, string> = { 'bridge-count': '1' };

  constructor(
    private readonly room: ConferenceRoom,
    private readonly support: ConferenceSupport,
  ) {
    this.occupant = {
      nickname: FOCUS_NICKNAME,
      connectionJid: `${FOCUS_NICKNAME}@${XMPP_DOMAIN}/${FOCUS_NICKNAME}`,
      isModerator: true,
      elements: this.describeConference(),
      // Runs inside `room.relay`, so an error thrown in `receive` reaches whoever passed the
      // stanza on, and with it the handling of the sender's request.
      deliver: stanza => this.receive(stanza),
    };
    this.sessions = this.createSessions();
  }

  /** Is there, also after it had left. */
  attend() {
    if (this.room.occupants.has(FOCUS_NICKNAME)) return;
    // Goes past `room.enter`: the focus needs neither the others' presence nor the subject, and a
    // second `attend` has already returned above.
    this.room.occupants.set(FOCUS_NICKNAME, this.occupant);
    this.room.announce(this.occupant);
  }

  /** Without it a conference can't go on. */
  leave() {
    this.sessions.close();
    // A new object takes the place of the closed one, so users have to read `focus.sessions`
    // afresh instead of keeping it.
    this.sessions = this.createSessions();
    this.room.leave(this.occupant);
  }

  close() {
    this.sessions.close();
  }

  setProperties(properties: Record<string, string>) {
    // Merged by key: a property set earlier stays until it is named again. The occupant's elements
    // are a finished description, hence the new one before the announcement.
    this.properties = { ...this.properties, ...properties };
    this.occupant.elements = this.describeConference();
    this.room.announce(this.occupant);
  }

  /** Tells everybody that the conference can't go on. */
  fail(reason: ConferenceFailureReason) {
    const elements = this.describeConference();
    const failure = xml(CONFERENCE_FAILURE, { xmlns: CONFERENCING_NS, reason });
    this.occupant.elements = [...elements, failure];
    this.room.announce(this.occupant);
    // Whoever comes back finds it in order again.
    this.occupant.elements = elements;
  }

  /**
   * The limit is looked up at each call, so a changed property works on sessions already running:
   * with `audio-limit-reached` set to "true", added audio sources are refused from then on.
   */
  private createSessions() {
    return new MediaSessions(
      this.support,
      (occupant, content) => this.send(occupant, content),
      media => this.properties[`${media}-limit-reached`] === 'true',
    );
  }

  private describeConference(): Element[] {
    return [
      xml(
        CONFERENCE_PROPERTIES,
        { xmlns: CONFERENCING_NS },
        ...Object.entries(this.properties).map(([key, value]) => xml('property', { key, value })),
      ),
      xml(
        VERSIONS,
        { xmlns: CONFERENCING_NS },
        ...Object.entries(COMPONENT_VERSIONS).map(([name, version]) =>
          xml('component', { name }, version),
        ),
      ),
    ];
  }

  private receive(stanza: Element) {
    // `relay` has put the sender's room address into `from`, so its resource is his nickname.
    const sender = this.room.occupants.get(parseJid(stanza.attrs.from).resource);
    if (!sender || !stanza.is('iq')) return;
    // Clients' results for the focus's own requests arrive here too and need no answer.
    if (stanza.attrs.type !== 'set') return;

    const mute = stanza.getChild(MUTE, CONFERENCING_NS);
    const jingle = stanza.getChild('jingle', JINGLE_NS);
    if (mute) this.mute(mute, sender);
    else if (jingle) this.sessions.receive(sender, jingle);
    else throw new StanzaError('service-unavailable');
    // Reached only if nothing was thrown above, so a result means that the request was taken.
    this.room.relay(this.occupant, replyTo(stanza, 'result'), sender);
  }

  private mute({ attrs: { who, media, muted } }: Element, asker: Occupant) {
    const target = this.room.occupants.get(parseJid(who).resource);
    if (!target || target === this.occupant) throw new StanzaError('item-not-found');
    // Whoever unmutes himself needs no moderator's right and gets no request of his own back, just
    // the result from `receive`.
    if (target === asker && muted === 'false') return;
    if (!asker.isModerator) throw new StanzaError('forbidden', 'Only a moderator may mute others');
    const actor = this.room.jidOf(asker);
    this.send(target, xml(MUTE, { xmlns: CONFERENCING_NS, who, media, muted, actor }));
  }

  private send(occupant: Occupant, content: Element) {
    // The first request is `focus-1`, the next `focus-2`. The count belongs to the focus and goes
    // on when the sessions are renewed.
    const iq = xml('iq', { type: 'set', id: `focus-${++this.requestCount}` }, content);
    this.room.relay(this.occupant, iq, occupant);
  }
}
