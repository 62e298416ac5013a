/*
 * Reads one client's frames from a WebSocket and sends each to its handler, by its namespace and
 * by how far the client has got: authenticated, then bound. Ordinary stanzas go on to the `stanza`
 * event, and what that throws becomes an error reply. Once the client has enabled stream
 * management, sent stanzas are remembered and a lost socket starts a time of grace. A client comes
 * back through a new stream, which hands its socket to the earlier one and is then closed.
 */
import { randomUUID } from 'node:crypto';
import { type Element, parse } from 'ltx';
import type { WebSocket } from 'ws';
import { XMPP_DOMAIN } from '../../contract/signalling';
import type { Person } from '../context';
import { SentStanzas } from './SentStanzas';
import { NS, StanzaError, replyTo, xml } from './stanzas';

interface StreamEvents {
  /** Errors that it throws are answered. */
  stanza(stanza: Element): void;
  /**
   * The stream is over for good. A lost socket that may still be replaced doesn't count until the
   * time is up.
   */
  closed(): void;
  /** The stream that once got this id. */
  findStream(id: string): ClientStream | undefined;
}

/** So long a client may take to come back over another network. */
const RESUMABLE_FOR_S = 30;
/** https://www.rfc-editor.org/rfc/rfc6455#section-7.4.1: the page was closed. */
const GOING_AWAY = 1001;

/** One client's XMPP stream (RFC 7395). It can go on over another WebSocket when one is lost. */
export class ClientStream {
  /** Its first eight digits become the occupant's name. */
  readonly jid = `${randomUUID()}@${XMPP_DOMAIN}/client`;
  person?: Person;
  /** By which a client that asked for it can come back. */
  resumptionId?: string;
  private isBound = false;
  /**
   * Stanzas taken in since management was enabled, told to the client as `h` so that it knows what
   * to send again.
   */
  private received = 0;
  private readonly sent = new SentStanzas();
  private endTimer?: ReturnType<typeof setTimeout>;

  constructor(
    private socket: WebSocket | undefined,
    readonly address: URL,
    /** Whom the session token stands for, if anybody. */
    private readonly applicant: Person | undefined,
    private readonly events: StreamEvents,
  ) {
    this.listen();
  }

  send(stanza: Element) {
    // Stanzas are remembered only where the client can come back. When `add` returns true, the
    // client is asked to confirm what it has got.
    const isTimeToAsk = !!this.resumptionId && this.sent.add(stanza);
    this.transmit(stanza);
    if (isTimeToAsk) this.transmit(xml('r', { xmlns: NS.streamManagement }));
  }

  end(condition?: string) {
    // Cleared first, so that the close event of the socket ends the stream instead of starting
    // another wait.
    this.resumptionId = undefined;
    if (condition) {
      this.transmit(
        xml(
          'stream:error',
          { 'xmlns:stream': NS.streams },
          xml(condition, { xmlns: NS.streamErrors }),
        ),
      );
    }
    this.transmit(xml('close', { xmlns: NS.framing }));
    this.socket?.close();
    // While the timer runs, the socket is already lost and no close event will follow, so the end
    // is reported here. Otherwise `handleClose` does that.
    if (!this.endTimer) return;
    clearTimeout(this.endTimer);
    this.events.closed();
  }

  private listen() {
    const { socket } = this;
    // Listeners stay on a socket that has passed to another stream or been replaced. The
    // comparison silences them, so no frame is handled twice and an old socket's close doesn't end
    // the stream.
    socket?.on('message', data => {
      if (socket === this.socket) this.receive(String(data));
    });
    socket?.on('close', code => {
      if (socket === this.socket) this.handleClose(code);
    });
  }

  private handleClose(code: number) {
    if (this.resumptionId && code !== GOING_AWAY) {
      this.endTimer = setTimeout(() => this.events.closed(), RESUMABLE_FOR_S * 1000);
    } else {
      this.events.closed();
    }
  }

  private transmit(element: Element) {
    // Each frame stands for itself, so each names its namespace.
    element.attrs.xmlns ??= NS.client;
    this.socket?.send(element.toString());
  }

  private receive(frame: string) {
    let element: Element | null;
    try {
      element = parse(frame);
    } catch {
      element = null;
    }
    if (!element) return this.end('not-well-formed');

    // The order matters: without a person only the opening, closing and authentication are heard.
    // `resume` comes before the check for binding, because a returning client takes up the earlier
    // stream's binding.
    if (element.is('open', NS.framing)) this.open(element);
    else if (element.is('close', NS.framing)) this.end();
    else if (element.is('auth', NS.sasl)) this.authenticate(element);
    else if (!this.person) this.end('not-authorized');
    else if (element.is('resume', NS.streamManagement)) this.resume(element);
    else if (element.getChild('bind', NS.bind)) this.bind(element);
    else if (!this.isBound) this.end('not-authorized');
    else if (element.getNS() === NS.streamManagement) this.manage(element);
    else this.handle(element);
  }

  /**
   * A client opens the stream again once authenticated, and is then offered binding and stream
   * management instead of a mechanism. The answer goes out before the host is checked, since an
   * error needs an open stream.
   */
  private open({ attrs }: Element) {
    this.send(
      xml('open', { xmlns: NS.framing, from: XMPP_DOMAIN, id: randomUUID(), version: '1.0' }),
    );
    if (attrs.to !== XMPP_DOMAIN) return this.end('host-unknown');
    this.send(
      xml(
        'stream:features',
        { 'xmlns:stream': NS.streams },
        ...(this.person
          ? [xml('bind', { xmlns: NS.bind }), xml('sm', { xmlns: NS.streamManagement })]
          : [xml('mechanisms', { xmlns: NS.sasl }, xml('mechanism', {}, 'ANONYMOUS'))]),
      ),
    );
  }

  private authenticate({ attrs }: Element) {
    const refuse = (condition: string) =>
      this.send(xml('failure', { xmlns: NS.sasl }, xml(condition)));
    if (attrs.mechanism !== 'ANONYMOUS') return refuse('invalid-mechanism');
    // Who it is was settled when the stream was made, and here it takes effect.
    this.person = this.applicant;
    if (!this.person) return refuse('not-authorized');
    this.send(xml('success', { xmlns: NS.sasl }));
  }

  private bind(iq: Element) {
    this.isBound = true;
    this.send(replyTo(iq, 'result', xml('bind', { xmlns: NS.bind }, xml('jid', {}, this.jid))));
  }

  /** https://xmpp.org/extensions/xep-0198.html */
  private manage({ name, attrs }: Element) {
    const xmlns = NS.streamManagement;
    if (name === 'enable') {
      const id = randomUUID();
      // Goes through `transmit`, because management elements aren't stanzas and must not enter the
      // count of sent ones.
      this.transmit(xml('enabled', { xmlns, id, resume: 'true', max: RESUMABLE_FOR_S }));
      this.resumptionId = id;
      this.received = 0;
    } else if (name === 'r') {
      this.transmit(xml('a', { xmlns, h: this.received }));
    } else if (name === 'a') {
      this.sent.confirm(Number(attrs.h));
    }
  }

  /** This stream was only the way back to the earlier one. */
  private resume({ attrs }: Element) {
    const earlier = this.events.findStream(attrs.previd);
    // An unknown id gives `undefined`, which differs from the person that `receive` has made sure
    // of, so one check refuses both that and somebody else's stream.
    if (earlier?.person !== this.person) {
      const reason = xml('item-not-found', { xmlns: NS.stanzaErrors });
      return this.transmit(xml('failed', { xmlns: NS.streamManagement }, reason));
    }
    const { socket } = this;
    // Let go before `closed`, so that nothing done there can reach the socket that the earlier
    // stream is about to take over.
    this.socket = undefined;
    this.events.closed();
    earlier?.continueOver(socket, attrs);
  }

  private continueOver(socket: WebSocket | undefined, { previd, h }: Element['attrs']) {
    clearTimeout(this.endTimer);
    this.endTimer = undefined;
    // The client may be back before the loss was noticed, with the old socket still open.
    this.socket?.terminate();
    this.socket = socket;
    this.listen();
    this.transmit(xml('resumed', { xmlns: NS.streamManagement, previd, h: this.received }));
    // `h` says how many stanzas the client has got, and the rest go out again. `send` would
    // remember them a second time.
    for (const stanza of this.sent.confirm(Number(h))) this.transmit(stanza);
  }

  private handle(stanza: Element) {
    // Counted before it is handled, so that a stanza that fails counts as received too and isn't
    // sent again.
    this.received += 1;
    // Replaces whatever the client wrote, so that it can't speak under another address.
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
