/*
 * Keeps one WebSocket to the service alive and passes its pushes on to listeners. A socket sends
 * the session token once it opens and counts as usable only after the service has answered that it
 * is authorized. Events sent with an id wait in a map until they are acknowledged, so they outlive
 * a reconnect. A single timer watches the line, first for an answer and then for silence, and a
 * lost socket is replaced after a growing pause. Disposal or revoked access ends the manager for
 * good.
 */
import {
  ACCESS_REVOKED,
  type ClientEvents,
  type FromClient,
  type FromService,
  type ServiceEvents,
} from '../../../contract/systemSocket';
import { TypedEventEmitter, calculateRetryDelay } from '../utilities';
import type { NetworkManager } from './NetworkManager';

/** After so much silence the service is asked whether it is still there. */
const SILENCE_MS = 20_000;
/**
 * A line that falls silent is normally given up 30 s after its last message: 20 s until the ping
 * and 10 s for an answer.
 */
const ANSWER_TIMEOUT_MS = 10_000;

export type PushHandler<Name extends keyof ServiceEvents> = (data: ServiceEvents[Name]) => void;

interface Subscription {
  remove(): void;
}

interface Acknowledgement {
  isSuccessful: boolean;
}

/** The system socket: what the service pushes, and what it is told with an acknowledgement. */
export class WebSocketManager {
  private socket: WebSocket | undefined;
  private isAuthorized = false;
  private isEnded = false;
  private failedAttempts = 0;
  private reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  /**
   * Holds either the silence timer or the answer timer; setting one clears the other.
   */
  private lifeTimer: ReturnType<typeof setTimeout> | undefined;
  private unsubscribeFromNetwork: (() => void) | undefined;

  private lastEventId = 0;
  /**
   * Keyed by event id. An entry stays until its acknowledgement comes or the manager ends,
   * whatever happens to the socket in between.
   */
  private readonly unanswered = new Map<
    number,
    { message: FromClient; settle: (acknowledgement: Acknowledgement) => void }
  >();
  private readonly pushes = new TypedEventEmitter<ServiceEvents>();
  private readonly changes = new TypedEventEmitter<{ connected: void; accessRevoked: void }>();

  constructor(
    private readonly address: string,
    private readonly sessionToken: string,
    private readonly networkManager: NetworkManager,
  ) {}

  connect() {
    if (!this.address || this.isEnded || this.socket) return;
    // Subscribed once and kept over reconnects, since connect() runs again for each new socket.
    this.unsubscribeFromNetwork ??= this.networkManager.subscribe(status => {
      if (status === 'offline') return;
      // Neither a pause nor a line that went with the old network is worth waiting for.
      if (this.isAuthorized) this.askForLife();
      else if (this.reconnectTimer) this.reconnect();
    });
    const socket = new WebSocket(this.address);
    this.socket = socket;
    socket.onopen = () => this.send({ authorize: this.sessionToken });
    socket.onmessage = ({ data }) => {
      // A socket that was given up may still deliver events; without this check they would disturb
      // its successor.
      if (socket === this.socket) this.receive(JSON.parse(data));
    };
    socket.onclose = ({ code }) => {
      if (socket === this.socket) this.handleClose(code);
    };
    // One timeout covers both the opening and the authorization: only a received message replaces
    // it with the silence timer.
    this.expectAnswer();
  }

  dispose() {
    this.end();
    this.pushes.clear();
    this.changes.clear();
  }

  addEventListener<Name extends keyof ServiceEvents>(
    event: Name,
    handler: PushHandler<Name>,
  ): Subscription {
    return { remove: this.pushes.addEventListener(event, handler) };
  }

  hasEventListener(event: keyof ServiceEvents): boolean {
    return this.pushes.hasEventListener(event);
  }

  /** What is cut off on its way is sent again when the socket is back. */
  sendSync<Name extends keyof ClientEvents>(
    event: Name,
    data: ClientEvents[Name],
  ): Promise<Acknowledgement> {
    const id = ++this.lastEventId;
    const message = { id, event, data } as FromClient;
    return new Promise(settle => {
      // After the end nothing would settle the promise any more, so it is answered at once.
      // Failure is told by the result, not by a rejection.
      if (this.isEnded) return settle({ isSuccessful: false });
      // Before authorization the event is only stored, and receive() sends it later. A resent
      // event keeps its id, so the service may get the same id twice.
      this.unanswered.set(id, { message, settle });
      if (this.isAuthorized) this.send(message);
    });
  }

  /** Called each time that the socket connects: pushes may have been missed until then. */
  addConnectionListener(listener: () => void): Subscription {
    return { remove: this.changes.addEventListener('connected', listener) };
  }

  addAccessRevokedListener(listener: () => void): Subscription {
    return { remove: this.changes.addEventListener('accessRevoked', listener) };
  }

  private send(message: FromClient) {
    this.socket?.send(JSON.stringify(message));
  }

  private receive(message: FromService) {
    this.followLife();
    if ('authorized' in message) {
      this.isAuthorized = true;
      // Reset here and not when the socket opens, so that a service that accepts sockets but
      // doesn't authorize them still meets growing pauses.
      this.failedAttempts = 0;
      // Must come before 'connected' is emitted: a listener that calls sendSync sends its event
      // itself, and this loop would then send it a second time.
      this.unanswered.forEach(event => this.send(event.message));
      this.changes.emit('connected');
    } else if ('acknowledges' in message) {
      const { acknowledges, isSuccessful } = message;
      // Pings are not in the map, so their acknowledgements settle nothing; their arrival has
      // already restarted the silence timer.
      this.unanswered.get(acknowledges)?.settle({ isSuccessful });
      this.unanswered.delete(acknowledges);
    } else {
      this.pushes.emit(message.event, ...([message.data] as [never]));
    }
  }

  private handleClose(code: number) {
    this.forgetSocket();
    if (code === ACCESS_REVOKED) {
      // Ending leaves the listeners in place, so they still hear of the revoked access on the next
      // line. No reconnect is planned after it.
      this.end();
      this.changes.emit('accessRevoked');
      return;
    }
    this.failedAttempts += 1;
    const pauseMs = calculateRetryDelay(this.failedAttempts);
    this.reconnectTimer = setTimeout(() => this.reconnect(), pauseMs);
  }

  private reconnect() {
    clearTimeout(this.reconnectTimer);
    // The network listener takes a set timer for a pending retry, so it is emptied even when the
    // timer itself brought us here.
    this.reconnectTimer = undefined;
    this.connect();
  }

  private forgetSocket() {
    clearTimeout(this.lifeTimer);
    this.socket = undefined;
    this.isAuthorized = false;
  }

  private end() {
    this.isEnded = true;
    this.unsubscribeFromNetwork?.();
    clearTimeout(this.reconnectTimer);
    const { socket } = this;
    // Forgotten before it is closed, so that its close event is ignored and plans no reconnect.
    this.forgetSocket();
    socket?.close();
    this.unanswered.forEach(({ settle }) => settle({ isSuccessful: false }));
    this.unanswered.clear();
  }

  /** A phone that changes its network may keep a dead socket open for minutes. */
  private followLife() {
    clearTimeout(this.lifeTimer);
    this.lifeTimer = setTimeout(() => this.askForLife(), SILENCE_MS);
  }

  private askForLife() {
    // Takes an id from the same counter as other events but is not stored, so a lost ping is not
    // sent again.
    this.send({ id: ++this.lastEventId, event: 'ping', data: undefined });
    this.expectAnswer();
  }

  private expectAnswer() {
    const { socket } = this;
    clearTimeout(this.lifeTimer);
    this.lifeTimer = setTimeout(() => {
      // A dead line may report its close late or not at all, so the close is handled right away,
      // with 0 in place of a close code. The socket's own close event then no longer matches the
      // current socket and is not counted as a second failure.
      this.handleClose(0);
      socket?.close();
    }, ANSWER_TIMEOUT_MS);
  }
}
