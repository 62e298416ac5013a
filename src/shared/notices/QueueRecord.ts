import { generateUniqueId } from '../utilities';
import type { Notice } from './notice';

const DEFAULT_TTL_MS = 5000;
export const MIN_DISPLAY_MS = 3000;

const weights = { critical: 2, normal: 1, minor: 0 };

/** A queued notice. Times are milliseconds since the epoch. */
export class QueueRecord {
  readonly id = generateUniqueId();
  /** When a transient notice runs out. */
  deadline: number | undefined;
  /** Since when it has been on the screen without a break. */
  visibleSince: number | undefined;

  constructor(
    public notification: Notice,
    readonly order: number,
    now: number,
  ) {
    this.deadline = computeDeadline(notification, now);
  }

  replace(notification: Notice, now: number) {
    this.notification = notification;
    this.deadline = computeDeadline(notification, now);
  }

  get weight() {
    return weights[this.notification.priority ?? 'normal'];
  }

  /** Whoever sees a notice gets the time to read it. */
  get hideDeadline(): number | undefined {
    if (this.deadline === undefined || this.visibleSince === undefined) return undefined;
    return Math.max(this.deadline, this.visibleSince + MIN_DISPLAY_MS);
  }

  hasExpired(now: number): boolean {
    if (this.hideDeadline !== undefined) return now >= this.hideDeadline;
    // A critical notice waits for its turn as long as it takes.
    return this.deadline !== undefined && now >= this.deadline && this.weight < weights.critical;
  }
}

function computeDeadline({ kind, lifecycle }: Notice, now: number): number | undefined {
  const isPersistent = lifecycle ? lifecycle.type === 'persistent' : kind === 'decision';
  if (isPersistent) return undefined;
  const ttlMs = lifecycle?.type === 'transient' ? lifecycle.ttlMs : undefined;
  return now + (ttlMs ?? DEFAULT_TTL_MS);
}

/** What is on the screen stays there unless something more important comes. */
export function compareRank(a: QueueRecord, b: QueueRecord): number {
  if (a.weight !== b.weight) return b.weight - a.weight;
  const aIsVisible = a.visibleSince !== undefined;
  const bIsVisible = b.visibleSince !== undefined;
  if (aIsVisible !== bIsVisible) return aIsVisible ? -1 : 1;
  return aIsVisible ? b.order - a.order : a.order - b.order;
}
