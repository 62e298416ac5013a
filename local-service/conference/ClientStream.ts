import { randomUUID } from 'node:crypto';
import { type Element, parse } from 'ltx';
import type { WebSocket } from 'ws';
import { XMPP_DOMAIN } from '../../contract/signalling';
import type { Person } from '../context';
import { NS, StanzaError, replyTo, xml } from './stanzas';

interface StreamEvents {
  /** Errors that it throws are answered. */
  stanza(stanza: Element): void;
  closed(): void;
}

/** One client's XMPP stream over its WebSocket (RFC 7395). */
export class ClientStream {
  /** Its first eight digits become the occupant's name. */
  readonly jid = `${randomUUID()}@${XMPP_DOMAIN}/client`;
  person?: Person;
  private isBound = false;

  constructor(
    private readonly socket: WebSocket,
    readonly address: URL,
    /** Whom the session token stands for, if anybody. */
    private readonly applicant: Person | undefined,
    private readonly events: StreamEvents,
  ) {
    socket.on('message', data => this.receive(String(data)));
    socket.on('close', () => events.closed());
  }

  send(stanza: Element) {
    // Each frame stands for itself, so each names its namespace.
    stanza.attrs.xmlns ??= NS.client;
    this.socket.send(stanza.toString());
  }

  end(condition?: string) {
    if (condition) {
      this.send(
        xml(
          'stream:error',
          { 'xmlns:stream': NS.streams },
          xml(condition, { xmlns: NS.streamErrors }),
        ),
      );
    }
    this.send(xml('close', { xmlns: NS.framing }));
    this.socket.close();
  }

  /** As when the network is gone. */
  drop() {
    this.socket.terminate();
  }

  private receive(frame: string) {
    let element: Element | null;
    try {
      element = parse(frame);
    } catch {
      element = null;
    }
    if (!element) return this.end('not-well-formed');

    if (element.is('open', NS.framing)) this.open(element);
    else if (element.is('close', NS.framing)) this.end();
    else if (element.is('auth', NS.sasl)) this.authenticate(element);
    else if (!this.person) this.end('not-authorized');
    else if (element.getChild('bind', NS.bind)) this.bind(element);
    else if (!this.isBound) this.end('not-authorized');
    else this.handle(element);
  }

  private open({ attrs }: Element) {
    this.send(
      xml('open', { xmlns: NS.framing, from: XMPP_DOMAIN, id: randomUUID(), version: '1.0' }),
    );
    if (attrs.to !== XMPP_DOMAIN) return this.end('host-unknown');
    this.send(
      xml(
        'stream:features',
        { 'xmlns:stream': NS.streams },
        this.person
          ? xml('bind', { xmlns: NS.bind })
          : xml('mechanisms', { xmlns: NS.sasl }, xml('mechanism', {}, 'ANONYMOUS')),
      ),
    );
  }

  private authenticate({ attrs }: Element) {
    const refuse = (condition: string) =>
      this.send(xml('failure', { xmlns: NS.sasl }, xml(condition)));
    if (attrs.mechanism !== 'ANONYMOUS') return refuse('invalid-mechanism');
    this.person = this.applicant;
    if (!this.person) return refuse('not-authorized');
    this.send(xml('success', { xmlns: NS.sasl }));
  }

  private bind(iq: Element) {
    this.isBound = true;
    this.send(replyTo(iq, 'result', xml('bind', { xmlns: NS.bind }, xml('jid', {}, this.jid))));
  }

  private handle(stanza: Element) {
    stanza.attrs.from = this.jid;
    try {
      this.events.stanza(stanza);
    } catch (error) {
      if (!(error instanceof StanzaError)) console.error('A stanza could not be handled', error);
      // An error answered with an error would never end.
      if (stanza.attrs.type === 'result' || stanza.attrs.type === 'error') return;
      const answer =
        error instanceof StanzaError ? error : new StanzaError('internal-server-error');
      this.send(replyTo(stanza, 'error', answer.toElement()));
    }
  }
}
