/*
 * Negotiates media between the participants of a conference and its bridge. `enter` sets off the
 * offers, and `receive` takes in answers, changed sources and ends. Each change of somebody's
 * sources runs through `replaceSources`, which informs the bridge and the other sessions. Scripted
 * participants share the same session map without ever being offered anything, so their sources
 * reach the others in the same way.
 */
import { randomUUID } from 'node:crypto';
import type { Element } from 'ltx';
import {
  CONFERENCING_NS,
  RESTART_REQUEST,
  SOURCES_ADDED,
  SOURCES_REMOVED,
} from '../../contract/signalling';
import { Bridge } from '../bridge/Bridge';
import { ScriptedMedia } from '../bridge/ScriptedMedia';
import type { Source } from '../bridge/Source';
import type { ConferenceSupport } from './Conference';
import type { Occupant } from './ConferenceRoom';
import {
  JINGLE_NS,
  descriptionsIn,
  readSources,
  readTransport,
  writeOffer,
  writeSourceDescriptions,
} from './jingle';
import { StanzaError, xml } from './stanzas';

interface Session {
  /**
   * Random for each offer, so that stanzas of an earlier session can be told apart; empty for a
   * scripted participant without an earlier session.
   */
  sid: string;
  occupant: Occupant;
  sources: Source[];
  /**
   * Set just before the offer goes out. Until then changes of others' sources aren't sent to this
   * session, and for scripted participants it stays false.
   */
  isOffered: boolean;
}

/** The media sessions of one conference: an offer to everybody as soon as there are two. */
export class MediaSessions {
  readonly bridge: Bridge;
  private readonly scripted: ScriptedMedia;
  /**
   * Holds people without a session too, such as the first one who still waits for a second.
   */
  private readonly occupants = new Map<string, Occupant>();
  private readonly sessions = new Map<string, Session>();

  constructor(
    private readonly support: ConferenceSupport,
    private readonly send: (occupant: Occupant, content: Element) => void,
    /** No more senders of this medium are let in. */
    private readonly isFull: (media: Source['media']) => boolean,
  ) {
    this.bridge = new Bridge((endpointId, direction, message) => {
      const person = this.occupants.get(endpointId)?.person;
      support.journal.add('bridge', person?.name, { direction, message });
    });
    this.scripted = new ScriptedMedia(this.bridge);
  }

  enter(occupant: Occupant) {
    this.occupants.set(occupant.nickname, occupant);
    // Anna alone gets no offer; when Ben enters, the loop offers to both; when Carl follows, only
    // he has no session yet. Scripted participants count towards the two but are passed over
    // below, having no `person`.
    if (this.occupants.size < 2) return;
    for (const other of this.occupants.values()) {
      if (other.person && !this.sessions.has(other.nickname)) this.offer(other);
    }
  }

  /** For a participant whom a script plays: he needs no offer. */
  play(occupant: Occupant, sources: Source[]) {
    const played = this.sessions.get(occupant.nickname);
    // An existing session is kept, so that `replaceSources` can compare with what was played
    // before and tell the others what is gone.
    const session = played ?? { sid: '', occupant, sources: [], isOffered: false };
    this.sessions.set(occupant.nickname, session);
    this.replaceSources(session, sources);
    this.scripted.play(occupant.nickname, sources);
  }

  leave(occupant: Occupant) {
    this.occupants.delete(occupant.nickname);
    this.scripted.play(occupant.nickname, []);
    this.end(occupant.nickname);
  }

  /**
   * Nobody is told: neither ends of sessions nor removed sources are sent.
   */
  close() {
    this.occupants.clear();
    this.sessions.clear();
    this.scripted.stop();
    this.bridge.close();
  }

  receive(occupant: Occupant, jingle: Element) {
    const { action, sid } = jingle.attrs;
    const session = this.sessions.get(occupant.nickname);
    // After a restart the session has a new sid, so a late stanza for the old one is refused
    // instead of changing the new one.
    if (!session || session.sid !== sid) throw new StanzaError('item-not-found', 'No such session');

    switch (action) {
      case 'session-accept':
        return this.accept(session, jingle);
      case 'session-info':
        return this.changeSources(session, jingle);
      case 'session-terminate':
        this.end(occupant.nickname);
        // The old session has already ended, and the others know that its sources are gone, before
        // the new offer begins.
        if (jingle.getChild(RESTART_REQUEST, CONFERENCING_NS)) this.offer(occupant);
        return;
      // The way to the client is found by where its packets come from.
      case 'transport-info':
        return;
      default:
        throw new StanzaError('bad-request', 'Unknown action');
    }
  }

  private offer(occupant: Occupant) {
    // Callers don't wait for the offer, so a failure has to be caught here or it would be an
    // unhandled rejection.
    this.sendOffer(occupant).catch(error => console.error('No media session is offered', error));
  }

  private async sendOffer(occupant: Occupant) {
    const session: Session = { sid: randomUUID(), occupant, sources: [], isOffered: false };
    // In the map before the first `await`, so that somebody who enters while the connection opens
    // doesn't cause a second offer.
    this.sessions.set(occupant.nickname, session);
    const link = this.support.linkOf(occupant.person);
    const opened = await this.bridge.connect(occupant.nickname, link).open();
    if (!opened) return;
    // The others' sources are read after the wait, and no `await` lies between here and the
    // sending. A source added earlier is therefore in the offer, and a later one follows as
    // `session-info`; none falls in between.
    const offer = writeOffer({ ...opened, sources: this.othersSources(session) });
    session.isOffered = true;
    this.sendJingle(session, 'session-initiate', ...offer);
  }

  private accept(session: Session, jingle: Element) {
    const descriptions = jingle.getChildren('content').flatMap(descriptionsIn);
    const { nickname } = session.occupant;
    const sources = readSources(descriptions, nickname);
    // This check and the reading of the transport come before `replaceSources`, so an error in
    // either leaves the session's sources as they were.
    this.checkSources(session, sources);
    const transport = readTransport(jingle);
    this.replaceSources(session, sources);
    try {
      this.bridge.connectionOf(nickname)?.accept(transport);
    } catch (error) {
      throw new StanzaError('bad-request', `The answer can't be taken: ${error}`);
    }
  }

  private changeSources(session: Session, jingle: Element) {
    const named = (name: string) =>
      readSources(
        jingle.getChildren(name, CONFERENCING_NS).flatMap(descriptionsIn),
        session.occupant.nickname,
      );
    const added = named(SOURCES_ADDED);
    const removed = new Set(named(SOURCES_REMOVED).flatMap(({ ssrcs }) => ssrcs));
    // A source goes if its first SSRC is listed as removed or if an added one bears its name. With
    // a (SSRC 1) and v (SSRC 2), removing 2 and adding v with SSRC 5 leaves a (1) and v (5). This
    // relies on each source having at least one SSRC.
    const kept = session.sources.filter(
      ({ name, ssrcs }) => !removed.has(ssrcs[0]!) && !added.some(source => source.name === name),
    );
    // Only added sources are measured against the limit, so removing works in a full conference.
    // One refused source stops the whole request, removals included, before anything has changed.
    const refused = added.find(({ media }) => this.isFull(media));
    if (refused) throw new StanzaError('not-allowed', `Too many send ${refused.media} already`);
    this.checkSources(session, added);
    this.replaceSources(session, [...kept, ...added]);
  }

  private checkSources(session: Session, sources: Source[]) {
    // The session's own SSRCs aren't among these, so a client may name its sources again.
    const taken = new Set(this.othersSources(session).flatMap(({ ssrcs }) => ssrcs));
    if (sources.some(({ ssrcs }) => ssrcs.some(ssrc => taken.has(ssrc)))) {
      throw new StanzaError('conflict', 'Somebody else sends under this SSRC');
    }
  }

  private replaceSources(session: Session, sources: Source[]) {
    const before = session.sources;
    session.sources = sources;
    this.bridge.setSources(session.occupant.nickname, sources);
    // Compared by object, not by name: from [a, v] to [a, w], v is removed and w added. Sources
    // read anew from an answer are new objects and count as added even where their content is the
    // same.
    const removed = before.filter(source => !sources.includes(source));
    const added = sources.filter(source => !before.includes(source));
    for (const other of this.sessions.values()) {
      if (other === session) continue;
      // Removals go first; otherwise a source that returns under the same name or SSRC would be
      // added and then taken away again.
      this.tellSources(other, SOURCES_REMOVED, removed);
      this.tellSources(other, SOURCES_ADDED, added);
    }
  }

  private tellSources(session: Session, name: string, sources: Source[]) {
    // An offer that is still to come holds them anyway.
    if (!sources.length || !session.isOffered) return;
    const change = xml(name, { xmlns: CONFERENCING_NS }, ...writeSourceDescriptions(sources));
    this.sendJingle(session, 'session-info', change);
  }

  private end(nickname: string) {
    const session = this.sessions.get(nickname);
    if (!session) return;
    this.sessions.delete(nickname);
    this.bridge.disconnect(nickname);
    // The session is out of the map but still at hand, and the empty list makes all its sources
    // count as removed for the others.
    this.replaceSources(session, []);
  }

  private othersSources(session: Session): Source[] {
    return [...this.sessions.values()].flatMap(other => (other === session ? [] : other.sources));
  }

  private sendJingle({ occupant, sid }: Session, action: string, ...children: Element[]) {
    this.support.journal.add('session', occupant.person?.name, { direction: 'out', action });
    this.send(occupant, xml('jingle', { xmlns: JINGLE_NS, action, sid }, ...children));
  }
}
