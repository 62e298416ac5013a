/** For one attempt on a slow network. */
const ATTEMPT_TIMEOUT_MS = 5_000;
const FIRST_PAUSE_MS = 500;
const LONGEST_PAUSE_MS = 4_000;

/**
 * Takes an XMPP session over to another socket when its own is lost, as when a phone changes its
 * network. The service keeps the session for a while (XEP-0198), and with it our place in every room.
 */
export class Resumption<Stanza> {
  private attemptTimer: ReturnType<typeof setTimeout> | undefined;
  private giveUpTimer: ReturnType<typeof setTimeout> | undefined;
  private isOpening = false;
  private pauseMs = FIRST_PAUSE_MS;
  private waiting: Stanza[] = [];

  constructor(private readonly openSocket: () => void) {}

  begin(seconds: number, giveUp: () => void): void {
    this.pauseMs = FIRST_PAUSE_MS;
    this.giveUpTimer = setTimeout(giveUp, seconds * 1000);
    this.tryIn(0);
  }

  readonly tryNow = (): void => {
    this.tryIn(ATTEMPT_TIMEOUT_MS);
    this.isOpening = true;
    this.openSocket();
  };

  /** Also called for the socket that was lost before. */
  handleClosed(): void {
    if (!this.isOpening) return;
    // The random part keeps all clients of a restarting service from coming in the same instant.
    this.tryIn(this.pauseMs * (0.5 + Math.random() / 2));
    this.pauseMs = Math.min(this.pauseMs * 2, LONGEST_PAUSE_MS);
  }

  /** Until there is a socket again. */
  hold(stanza: Stanza): void {
    this.waiting.push(stanza);
  }

  /** Gives what was held. */
  end(): Stanza[] {
    clearTimeout(this.attemptTimer);
    clearTimeout(this.giveUpTimer);
    this.isOpening = false;
    return this.waiting.splice(0);
  }

  private tryIn(delayMs: number): void {
    clearTimeout(this.attemptTimer);
    this.isOpening = false;
    this.attemptTimer = setTimeout(this.tryNow, delayMs);
  }
}
