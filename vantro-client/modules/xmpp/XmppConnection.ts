/*
 * Runs the life of one XMPP session and hands its stanzas to rooms, request handlers and waiting
 * callers. `connect` opens the socket, `handleStatus` turns what strophe reports into moves of
 * `state`, and `begin` starts the flow of stanzas and pings. A lost socket either leads to
 * resumption, during which outgoing stanzas are held, or ends the session. Every ending goes
 * through `end`, which acts once per session, so the several signals of one failure are told only
 * once. Rooms are found by their lower-case address, answers by the id of the request.
 */
import { $iq, $msg, Strophe } from 'strophe.js';
import { CONFERENCING_NS, FOCUS_NICKNAME } from '../../../contract/signalling';
import { VantroConnectionErrors } from '../../errors';
import { VantroConnectionEvents } from '../../events';
import { NETWORK_INFO_EVENT, NetworkInfo } from '../connectivity/NetworkInfo';
import type { NetworkInfoRecord } from '../connectivity/NetworkInfo';
import { JingleDispatcher } from '../jingle/JingleDispatcher';
import { childElements } from '../jingle/elements';
import type { Builder } from '../jingle/namespaces';
import { JINGLE_NS } from '../jingle/namespaces';
import { ListenerBase } from '../util/ListenerBase';
import { getLogger } from '../util/logger';
import { Capabilities } from './Capabilities';
import type { RoomOptions } from './ChatRoom';
import { ChatRoom } from './ChatRoom';
import { FocusClient } from './FocusClient';
import { bareJid } from './jid';
import type { PingRules } from './KeepAlive';
import { KeepAlive } from './KeepAlive';
import { Resumption } from './Resumption';
import { XmppError } from './XmppError';
import { XmppStream } from './XmppStream';

const logger = getLogger('modules/xmpp/XmppConnection');

/**
 * Runs from `connect` to the login, so it covers the opening of the socket too.
 */
const LOGIN_TIMEOUT_MS = 30_000;
const REQUEST_TIMEOUT_MS = 15_000;
const MAX_LOG_ENTRIES = 200;
const PING_NS = 'urn:xmpp:ping';

/** https://www.rfc-editor.org/rfc/rfc6120#section-6.5: another login may help against the others. */
const refusedLogins = ['account-disabled', 'credentials-expired', 'not-authorized'];

export interface XmppConnectionOptions {
  /** Holds the session token, the PIN and the ticket, so it must never get into a log line. */
  serviceUrl: string;
  hosts: { domain: string; muc: string };
  xmppPing?: Partial<PingRules>;
  /** Whether media may go through a relay over UDP, which is the default. */
  useTurnUdp?: boolean;
  /** Where the focus can be asked for a conference over HTTP, ahead of the login. */
  conferenceRequestUrl?: string;
}

type IqHandler = (iq: Element) => void | Element;
type ConnectionError = (typeof VantroConnectionErrors)[keyof typeof VantroConnectionErrors];

/** The signalling client: one XMPP session over a WebSocket, and the rooms that we are in. */
export class XmppConnection extends ListenerBase {
  readonly connection: XmppStream;
  readonly moderator: FocusClient;
  readonly caps: Capabilities;
  /** Milliseconds of the engine's clock by name, "connecting" and "connected" among them. */
  readonly connectionTimes: Record<string, number> = {};
  /** Present when the service can end a conference for everybody. */
  endConferenceComponentAddress?: string;

  /** While we are "resuming" there is no socket, but we still have our place in the rooms. */
  private state: 'idle' | 'connecting' | 'connected' | 'resuming' = 'idle';
  /**
   * Kept after the login, because each attempt to resume opens its socket with them again.
   */
  private credentials: { id?: string; password?: string } = {};
  private loginTimer?: ReturnType<typeof setTimeout>;
  /**
   * Already fulfilled before the first `connect`, so an early `disconnect` has nothing to wait
   * for.
   */
  private socketClosed = Promise.resolve();
  private onSocketClosed = () => {};
  private readonly keepAlive: KeepAlive;
  private readonly resumption = new Resumption<Element | Builder>(() => this.openSocket());
  private stopFollowingNetwork = () => {};
  private readonly rooms = new Map<string, ChatRoom>();
  /**
   * One handler for each namespace: a later one takes the place of the earlier.
   */
  private readonly iqHandlers = new Map<string, IqHandler>();
  /**
   * Open requests by id. Calling an entry settles its promise and takes it out of the map.
   */
  private readonly requests = new Map<string, (outcome: Element | XmppError) => void>();
  private readonly jingleLog: Record<string, unknown>[] = [];

  constructor(
    readonly options: XmppConnectionOptions,
    token?: string | null,
  ) {
    super();
    this.connection = new XmppStream(withToken(options.serviceUrl, token));
    this.moderator = new FocusClient(this, options.conferenceRequestUrl);
    this.caps = new Capabilities(this.rooms);
    // With the default rules and a service that falls silent at the start, pings go out after 15,
    // 30 and 45 seconds. Each fails 10 seconds later, so the socket is abandoned after 55.
    this.keepAlive = new KeepAlive(
      options.xmppPing,
      timeoutMs => this.ping(timeoutMs),
      () => this.connection.abandonSocket('The service no longer answers'),
    );
    this.connection.jingle = new JingleDispatcher(this);
    // No content is needed: `answer` sends an empty result, which is what XEP-0199 asks for.
    this.addIqHandler(PING_NS, () => undefined);
    // The error thrown for an unknown room doesn't escape: `answer` turns it into a refusal with
    // that condition.
    this.addIqHandler(CONFERENCING_NS, iq => {
      const room = this.roomOf(iq);
      if (!room) throw new XmppError('item-not-found');
      room.handleRequest(iq);
    });
  }

  /** Without an id the login is anonymous: the address says who we are. */
  connect(id?: string, password?: string): void {
    this.credentials = { id, password };
    // Has to come before the socket is opened: `handleLogin` ignores a login in any other state,
    // and `fail` says nothing while we are idle.
    this.state = 'connecting';
    this.connectionTimes.connecting = performance.now();
    this.socketClosed = new Promise(resolve => (this.onSocketClosed = resolve));
    this.loginTimer = setTimeout(
      () => this.fail(VantroConnectionErrors.OTHER_ERROR, 'The login took too long'),
      LOGIN_TIMEOUT_MS,
    );
    this.openSocket();
  }

  /** Takes over a session that was opened elsewhere, which strophe can do over HTTP only. */
  attach({ jid, sid, rid }: { jid: string; sid: string; rid: number }): void {
    this.connection.attach(jid, sid, rid, this.handleStatus);
  }

  /** Fulfils when the socket is closed. */
  disconnect(): Promise<void> {
    // Only a session that was logged in is told as disconnected; a login still under way ends
    // without an event.
    if (this.end()) this.eventEmitter.emit(VantroConnectionEvents.CONNECTION_DISCONNECTED);
    return this.socketClosed;
  }

  get jingle(): JingleDispatcher {
    return this.connection.jingle;
  }

  getJid(): string {
    return this.connection.jid;
  }

  getRoomJid(roomName: string, customDomain?: string): string {
    // Lower case makes `Standup` and `standup` the same key in `rooms`. An address built in
    // another way may miss its room.
    return `${roomName}@${customDomain ?? this.options.hosts.muc}`.toLowerCase();
  }

  isRoomCreated(roomName: string, customDomain?: string): boolean {
    return this.rooms.has(this.getRoomJid(roomName, customDomain));
  }

  createRoom(
    roomName: string,
    options: RoomOptions,
    createResource: (jid: string, isRandom: boolean) => string,
  ): ChatRoom {
    const roomJid = this.getRoomJid(roomName, options.customDomain);
    const room = new ChatRoom(this, roomJid, options, createResource);
    this.caps.writeTo(room);
    // A room already stored under this address is replaced here without being told.
    this.rooms.set(roomJid, room);
    return room;
  }

  forgetRoom(room: ChatRoom): void {
    // A newer room may have taken the address since, and it must stay reachable.
    if (this.rooms.get(room.roomjid) === room) this.rooms.delete(room.roomjid);
  }

  /**
   * Before the login and after the end a stanza is dropped without a word. During a resumption it
   * waits for the new socket.
   */
  send(stanza: Element | Builder): void {
    if (this.state === 'connected') this.connection.send(stanza);
    else if (this.state === 'resuming') this.resumption.hold(stanza);
  }

  /** Fulfils with the answer. Rejects with an `XmppError` when it is refused or never comes. */
  sendIq(iq: Element | Builder, timeoutMs = REQUEST_TIMEOUT_MS): Promise<Element> {
    // While resuming, a request is accepted and held, but its time is already running: after 15
    // seconds by default it rejects, even if it never left.
    if (!this.isLoggedIn()) return Promise.reject(new XmppError('disconnected'));
    const element = iq instanceof Strophe.Builder ? iq.tree() : iq;
    const id = this.connection.getUniqueId();
    // Replaces an id that the caller may have set, since the answer is looked up by this one.
    element.setAttribute('id', id);
    this.logJingle('sent', element);
    return new Promise((resolve, reject) => {
      // The single way out for an answer, a refusal, a timeout and the end of the session. Taking
      // the id out of the map makes a late answer find nobody.
      const settle = (outcome: Element | XmppError) => {
        clearTimeout(timer);
        this.requests.delete(id);
        if (outcome instanceof XmppError) reject(outcome);
        else resolve(outcome);
      };
      const timer = setTimeout(() => settle(new XmppError('timeout')), timeoutMs);
      // Registered before sending, so that no answer can come ahead of its entry.
      this.requests.set(id, settle);
      this.send(element);
    });
  }

  /**
   * Answers requests whose content is of this namespace. What the handler gives goes into the
   * answer; an `XmppError` that it throws refuses the request.
   */
  addIqHandler(namespace: string, handler: IqHandler): () => void {
    this.iqHandlers.set(namespace, handler);
    return () => {
      // If another handler has taken the namespace over, an old remover must not take that one
      // away.
      if (this.iqHandlers.get(namespace) === handler) this.iqHandlers.delete(namespace);
    };
  }

  async ping(timeoutMs: number): Promise<void> {
    await this.sendIq(
      $iq({ type: 'get', to: this.options.hosts.domain }).c('ping', { xmlns: PING_NS }),
      timeoutMs,
    );
  }

  sendFaceLandmarksEvent(roomJid: string, data: unknown): void {
    this.send(
      $msg({ to: `${roomJid}/${FOCUS_NICKNAME}` })
        .c('face-landmarks', { xmlns: CONFERENCING_NS })
        .t(JSON.stringify(data)),
    );
  }

  /** Which media-session requests went over the wire, without what they held. */
  getJingleLog(): { requests: Record<string, unknown>[]; metadata?: Record<string, unknown> } {
    return { requests: [...this.jingleLog] };
  }

  /** We keep no log of all stanzas: they hold names and messages. */
  getXmppLog(): Record<string, unknown> | undefined {
    return undefined;
  }

  /**
   * An arrow function, as strophe gets it as a bare callback and `this` must still be the
   * connection.
   */
  private readonly handleStatus = (
    status: number,
    condition: string | null,
    element?: Element,
  ): void => {
    const { Status } = Strophe;
    switch (status) {
      case Status.CONNECTED:
        // strophe reports a fresh login and a resumed session with the same status, so our own
        // state has to tell them apart.
        if (this.state === 'resuming') this.handleResumption();
        else this.handleLogin();
        break;
      case Status.AUTHFAIL: {
        // The first child of the failure names the reason. `credentials-expired` leads to
        // PASSWORD_REQUIRED, a reason outside the list such as `temporary-auth-failure` to
        // SERVER_ERROR.
        const reason = (element && childElements(element)[0]?.localName) ?? 'not-authorized';
        this.fail(
          refusedLogins.includes(reason)
            ? VantroConnectionErrors.PASSWORD_REQUIRED
            : VantroConnectionErrors.SERVER_ERROR,
          reason,
        );
        break;
      }
      case Status.CONNFAIL:
      case Status.ERROR:
        // The socket alone is no reason to give a session up.
        if (status === Status.CONNFAIL && this.isLoggedIn()) break;
        // `connected` is strophe's word for a service that answered at all.
        this.fail(
          this.connection.connected
            ? VantroConnectionErrors.SERVER_ERROR
            : VantroConnectionErrors.OTHER_ERROR,
          condition ?? undefined,
        );
        break;
      case Status.DISCONNECTED:
        this.handleSocketClosed(condition ?? 'The connection was closed');
        break;
    }
  };

  private openSocket(): void {
    const { id, password } = this.credentials;
    const { domain } = this.options.hosts;
    // No id gives the bare domain, an id with an `@` is taken whole, and `guest7` becomes
    // `guest7@` with our domain behind it.
    const jid = !id || id.includes('@') ? id || domain : `${id}@${domain}`;
    this.connection.connect(jid, password ?? '', this.handleStatus);
  }

  private isLoggedIn(): boolean {
    return this.state === 'connected' || this.state === 'resuming';
  }

  private handleLogin(): void {
    // A login reported after the timeout or after `disconnect` must not bring the session back.
    if (this.state !== 'connecting') return;
    clearTimeout(this.loginTimer);
    this.connectionTimes.connected = performance.now();
    // Back online, a resumption needn't sit out its pause. A socket that still looks open gets one
    // ping with a second to answer, but only if the session could be resumed: otherwise a false
    // alarm would cost the whole session.
    this.stopFollowingNetwork = NetworkInfo.on(
      NETWORK_INFO_EVENT,
      ({ isOnline }: NetworkInfoRecord) => {
        if (!isOnline) return;
        if (this.state === 'resuming') this.resumption.tryNow();
        else if (this.connection.resumableFor) this.keepAlive.checkAtOnce();
      },
    );
    // Comes before the event, because listeners may send at once and `send` drops everything until
    // the state is "connected".
    this.begin();
    logger.info('Connected');
    this.eventEmitter.emit(VantroConnectionEvents.CONNECTION_ESTABLISHED);
  }

  private handleResumption(): void {
    // The login worked but gave a new session, in which our place in the rooms is lost.
    if (!this.connection.hasResumed()) {
      this.drop('The service has given the session up');
      return;
    }
    // Stops the timer that would give the session up, and empties the queue.
    const waiting = this.resumption.end();
    // Must precede the loop: in the state "resuming", `send` would only put the stanzas back into
    // the queue.
    this.begin();
    logger.info('Connected again');
    for (const stanza of waiting) this.send(stanza);
  }

  private begin(): void {
    this.state = 'connected';
    // strophe removes a handler that gives anything but true.
    this.connection.addHandler(
      stanza => {
        this.receive(stanza);
        return true;
      },
      null,
      null,
      null,
    );
    // The pings were stopped when the socket was lost, so they start anew after each resumption as
    // well.
    this.keepAlive.start();
  }

  /**
   * Tells three cases apart: another failed attempt while resuming, the first loss of a resumable
   * session, and a close that ends things or follows their end. Only the last one fulfils the
   * promise of `disconnect`.
   */
  private handleSocketClosed(reason: string): void {
    const { resumableFor } = this.connection;
    if (this.state === 'resuming') {
      this.resumption.handleClosed();
    } else if (this.state === 'connected' && resumableFor) {
      logger.warn('The socket is lost:', reason);
      this.state = 'resuming';
      this.keepAlive.stop();
      // The time is in seconds: with 60, the session is dropped a minute after the loss, for the
      // reason of this first loss, unless an attempt succeeds before.
      this.resumption.begin(resumableFor, () => this.drop(reason));
    } else {
      this.fail(VantroConnectionErrors.OTHER_ERROR, reason);
      this.onSocketClosed();
    }
  }

  /** The login failed; a connection that stood already was dropped. */
  private fail(code: ConnectionError, message = ''): void {
    if (this.isLoggedIn()) return this.drop(message);
    // The close that follows a reported failure ends up here, and is not told again.
    if (this.state === 'idle') return;
    this.end();
    logger.error('The connection failed:', code, message);
    this.reportFailure(code, message);
  }

  private drop(message: string): void {
    // Both the timer of the resumption and a failed login can lead here; the second finds the
    // session ended.
    if (!this.end()) return;
    logger.error('The connection was dropped:', message);
    this.reportFailure(VantroConnectionErrors.CONNECTION_DROPPED_ERROR, message);
    this.eventEmitter.emit(VantroConnectionEvents.CONNECTION_DISCONNECTED, message);
  }

  private reportFailure(code: ConnectionError, message: string): void {
    const { CONNECTION_FAILED } = VantroConnectionEvents;
    this.eventEmitter.emit(CONNECTION_FAILED, code, message, this.credentials, {});
  }

  /** Leaves nothing behind: no timer, no open request, no socket. Tells whether we were connected. */
  private end(): boolean {
    if (this.state === 'idle') return false;
    const wasLoggedIn = this.isLoggedIn();
    // Set before anything is torn down: closing the socket and settling requests can call back
    // into this class, which must then find the session over.
    this.state = 'idle';
    clearTimeout(this.loginTimer);
    this.stopFollowingNetwork();
    this.keepAlive.stop();
    // Stanzas still held are thrown away; requests among them are rejected below.
    this.resumption.end();
    this.connection.disconnect();
    // Each call deletes its own entry, which a Map allows during iteration.
    for (const settle of this.requests.values()) settle(new XmppError('disconnected'));
    for (const room of this.rooms.values()) room.handleDisconnect();
    return wasLoggedIn;
  }

  private receive(stanza: Element): void {
    try {
      // Stanzas from an address without a room, such as one just forgotten, are ignored.
      if (stanza.nodeName === 'presence') this.roomOf(stanza)?.handlePresence(stanza);
      else if (stanza.nodeName === 'message') this.roomOf(stanza)?.handleMessage(stanza);
      else if (stanza.nodeName === 'iq') this.receiveIq(stanza);
    } catch (error) {
      // One bad stanza must not cost us those that follow.
      logger.error(`A ${stanza.nodeName} could not be handled`, error);
    }
  }

  private receiveIq(iq: Element): void {
    const id = iq.getAttribute('id') ?? '';
    const type = iq.getAttribute('type');
    // An unknown id, as of an answer after the timeout, does nothing.
    if (type === 'result') this.requests.get(id)?.(iq);
    else if (type === 'error') this.requests.get(id)?.(XmppError.fromStanza(iq));
    else this.send(this.answer(iq, id));
  }

  /**
   * Each request gets exactly one reply, a result or an error, since the asker waits for it.
   * Handlers have to finish synchronously: what they return goes straight into the result.
   */
  private answer(iq: Element, id: string): Builder {
    // A request without a sender comes from the service itself, so the answer goes to the domain.
    const to = iq.getAttribute('from') ?? this.options.hosts.domain;
    try {
      this.logJingle('received', iq);
      const handler = this.iqHandlers.get(childElements(iq)[0]?.namespaceURI ?? '');
      if (!handler) throw new XmppError('service-unavailable');
      const content = handler(iq);
      const answer = $iq({ type: 'result', to, id });
      return content ? answer.cnode(content) : answer;
    } catch (error) {
      if (!(error instanceof XmppError)) logger.error('A request could not be handled', error);
      // The other side learns only that something went wrong; the details of an unexpected error
      // stay in our log.
      const condition = error instanceof XmppError ? error.condition : 'internal-server-error';
      return $iq({ type: 'error', to, id })
        .c('error', { type: 'cancel' })
        .c(condition, { xmlns: 'urn:ietf:params:xml:ns:xmpp-stanzas' });
    }
  }

  private roomOf(stanza: Element): ChatRoom | undefined {
    // Occupants write from the room's address with their nickname behind it, so that part has to
    // go before the lookup.
    return this.rooms.get(bareJid(stanza.getAttribute('from') ?? ''));
  }

  private logJingle(direction: 'sent' | 'received', iq: Element): void {
    const jingle = childElements(iq)[0];
    // Parsed elements know their namespace, while strophe's builder only writes an `xmlns`
    // attribute, so received and sent requests need different checks.
    if (jingle?.namespaceURI !== JINGLE_NS && jingle?.getAttribute('xmlns') !== JINGLE_NS) return;
    // Entry 201 pushes the oldest one out.
    if (this.jingleLog.length === MAX_LOG_ENTRIES) this.jingleLog.shift();
    this.jingleLog.push({
      at: Date.now(),
      direction,
      action: jingle.getAttribute('action'),
      sid: jingle.getAttribute('sid'),
    });
  }
}

/**
 * A URL that already has the parameter keeps its own token. Otherwise `a+b` is added as
 * `?sessionToken=a%2Bb`, or with `&` after an existing query; unescaped, the plus could be read as
 * a space.
 */
function withToken(serviceUrl: string, token: string | null | undefined): string {
  if (!token || /[?&]sessionToken=/.test(serviceUrl)) return serviceUrl;
  const separator = serviceUrl.includes('?') ? '&' : '?';
  return `${serviceUrl}${separator}sessionToken=${encodeURIComponent(token)}`;
}
