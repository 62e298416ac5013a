/*
 * Keeps a map from session id to media session and steers incoming Jingle requests by it. An
 * initiate request makes a session, enters it in the map and emits it as an incoming call; other
 * requests have to name a known session and come from its far end, and then become an event or a
 * call on the session. Outgoing sessions enter the same map. A session leaves it through `forget`,
 * which the session calls as it closes. Relay settings are fetched on connecting and handed to the
 * sessions made after that.
 */
import { $iq } from 'strophe.js';
import { BRIDGE_SESSION, SOURCES_ADDED, SOURCES_REMOVED } from '../../../contract/signalling';
import { VantroConnectionEvents, XMPPEvents } from '../../events';
import { randomHexString } from '../util/RandomHelpers';
import { getLogger } from '../util/logger';
import type { XmppConnection } from '../xmpp/XmppConnection';
import { XmppError } from '../xmpp/XmppError';
import { JingleMediaSession } from './JingleMediaSession';
import { childElement, childElements } from './elements';
import { EXTERNAL_SERVICES_NS, readIceServers } from './iceServers';
import { JINGLE_NS } from './namespaces';
import { readSources } from './sources';

const logger = getLogger('modules/jingle/JingleDispatcher');

/**
 * Takes the Jingle requests of one XMPP connection to the media sessions that they are about, and
 * tells of those sessions on the connection's emitter. Whether an offer is taken isn't decided here.
 */
export class JingleDispatcher {
  /**
   * Replaced as a whole when the relay query is answered. A session gets the object that stands
   * here when it's made, so a later answer doesn't reach it.
   */
  iceConfig: RTCConfiguration = {};

  private readonly sessions = new Map<string, JingleMediaSession>();

  constructor(private readonly xmpp: XmppConnection) {
    xmpp.addIqHandler(JINGLE_NS, iq => this.handle(iq));
    xmpp.on(VantroConnectionEvents.CONNECTION_ESTABLISHED, () => this.findIceServers());
  }

  newP2PJingleSession(localJid: string, remoteJid: string): JingleMediaSession {
    return this.createSession(localJid, randomHexString(16), remoteJid, true, true);
  }

  /** For a session that has ended. */
  forget(session: JingleMediaSession): void {
    // The identity check keeps a late call for an old session from taking out another that has
    // since been entered under the same id.
    if (this.sessions.get(session.sid) === session) this.sessions.delete(session.sid);
  }

  /** Networks that let nothing else through need them; most sessions come about without. */
  private async findIceServers(): Promise<void> {
    const { hosts, useTurnUdp = true } = this.xmpp.options;
    try {
      const answer = await this.xmpp.sendIq(
        $iq({ type: 'get', to: hosts.domain }).c('services', { xmlns: EXTERNAL_SERVICES_NS }),
      );
      this.iceConfig = { iceServers: readIceServers(answer, useTurnUdp) };
    } catch (error) {
      // The earlier `iceConfig` stays in force, so sessions can still be made after a failed
      // query.
      logger.debug('The service names no relays', error);
    }
  }

  private handle(iq: Element): void {
    const jingle = childElement(iq, 'jingle')!;
    const from = iq.getAttribute('from') ?? '';
    const sid = jingle.getAttribute('sid') ?? '';
    const action = jingle.getAttribute('action');
    const session = this.sessions.get(sid);
    if (action === 'session-initiate') {
      // An empty id is refused along with a taken one, as it can't tell sessions apart in the map.
      if (session || !sid) throw new XmppError('conflict', 'The session exists already');
      this.announceOffer(iq.getAttribute('to') ?? '', sid, from, jingle);
    } else if (session?.remoteJid === from) {
      this.pass(session, action, jingle);
    } else {
      // Reached for an unknown id and also for a known one with another sender, so a request acts
      // just on a session with its own sender.
      throw new XmppError('item-not-found', 'There is no such session');
    }
  }

  private announceOffer(to: string, sid: string, from: string, jingle: Element): void {
    // The bridge is behind the focus and says so; whoever doesn't speaks for himself.
    const isP2P = !childElement(jingle, BRIDGE_SESSION);
    // The session is in the map before the event goes out, so a listener may close it at once and
    // `forget` finds it.
    const session = this.createSession(to, sid, from, isP2P, false);
    this.xmpp.eventEmitter.emit(XMPPEvents.CALL_INCOMING, session, jingle, performance.now());
  }

  private pass(session: JingleMediaSession, action: string | null, jingle: Element): void {
    const { eventEmitter } = this.xmpp;
    switch (action) {
      case 'session-accept':
        eventEmitter.emit(XMPPEvents.CALL_ACCEPTED, session, jingle);
        break;
      case 'transport-info':
        eventEmitter.emit(XMPPEvents.TRANSPORT_INFO, session, jingle);
        break;
      case 'session-info':
        // Additions go first, so a source that one request both adds and removes ends up removed.
        session.addRemoteSources(readChange(jingle, SOURCES_ADDED));
        session.removeRemoteSources(readChange(jingle, SOURCES_REMOVED));
        break;
      case 'session-terminate': {
        // A reason that holds `success` and a `text` of "Bye" gives the condition `success` and
        // the text "Bye". Without a reason both are undefined.
        const details = childElements(jingle, 'reason').flatMap(reason => childElements(reason));
        const condition = details.find(({ localName }) => localName !== 'text')?.localName;
        const text = details.find(({ localName }) => localName === 'text')?.textContent;
        // Closing first takes the session out of the map and ends its media before listeners hear
        // of it. The event still reaches them, as it goes out on the connection's emitter and not
        // on the session's own.
        session.close();
        eventEmitter.emit(XMPPEvents.CALL_ENDED, session, condition, text);
        break;
      }
      default:
        throw new XmppError('feature-not-implemented');
    }
  }

  private createSession(
    localJid: string,
    sid: string,
    remoteJid: string,
    isP2P: boolean,
    isInitiator: boolean,
  ): JingleMediaSession {
    const session = new JingleMediaSession(
      localJid,
      sid,
      remoteJid,
      { sendIq: iq => this.xmpp.sendIq(iq), jingle: this },
      { offerToReceiveAudio: true, offerToReceiveVideo: true },
      this.iceConfig,
      isP2P,
      isInitiator,
    );
    this.sessions.set(sid, session);
    return session;
  }
}

function readChange(jingle: Element, name: string) {
  return childElements(jingle, name)
    .flatMap(change => childElements(change, 'description'))
    .flatMap(readSources);
}
