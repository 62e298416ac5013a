import { getLogger } from '../util/logger';
import { XmppError } from './XmppError';

const logger = getLogger('modules/xmpp/KeepAlive');

export interface PingRules {
  /** Milliseconds. */
  interval: number;
  timeout: number;
  /** So many unanswered pings in a row, and the connection counts as dead. */
  threshold: number;
}

/** After a change of the device's network: lines over the old one look open, too. */
const lineCheck = { timeout: 1_000, threshold: 1 };

const defaultRules: PingRules = { interval: 15_000, timeout: 10_000, threshold: 3 };

/** Notices a connection that died without a word: a socket can look open for many minutes. */
export class KeepAlive {
  private readonly rules: PingRules;
  private timer?: ReturnType<typeof setInterval>;
  private unanswered = 0;

  constructor(
    rules: Partial<PingRules> | undefined,
    private readonly ping: (timeoutMs: number) => Promise<void>,
    private readonly onDead: () => void,
  ) {
    this.rules = { ...defaultRules, ...rules };
  }

  start(): void {
    this.stop();
    this.unanswered = 0;
    this.timer = setInterval(() => void this.check(this.rules), this.rules.interval);
  }

  checkAtOnce(): void {
    if (this.timer) void this.check(lineCheck);
  }

  stop(): void {
    clearInterval(this.timer);
    this.timer = undefined;
  }

  private async check({ timeout, threshold }: typeof lineCheck): Promise<void> {
    const { timer } = this;
    try {
      await this.ping(timeout);
      this.unanswered = 0;
    } catch (error) {
      // Stopped or started anew since then.
      if (timer !== this.timer) return;
      // A refusal is an answer too.
      const isAlive = error instanceof XmppError && error.condition !== 'timeout';
      this.unanswered = isAlive ? 0 : this.unanswered + 1;
      if (!isAlive) logger.warn('Unanswered pings:', this.unanswered);
      if (this.unanswered >= threshold) this.onDead();
    }
  }
}
