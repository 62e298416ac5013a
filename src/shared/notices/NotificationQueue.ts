import { QueueRecord, compareRank } from './QueueRecord';
import type { Notice } from './notice';

export class NotificationQueue {
  private readonly records = new Map<string, QueueRecord>();
  private orderCounter = 0;

  /** Shows the notice from now on; a queued one of the same key keeps its place. */
  upsert(notice: Notice, now: number) {
    this.deleteExpired(now);
    const record = this.records.get(notice.key);
    if (record) record.replace(notice, now);
    else this.records.set(notice.key, new QueueRecord(notice, this.orderCounter++, now));
  }

  /** Changes a queued notice; it runs out when it would have. */
  update(notice: Notice, now: number) {
    this.deleteExpired(now);
    const record = this.records.get(notice.key);
    if (record) record.notification = notice;
  }

  has(key: string, now: number): boolean {
    return this.records.get(key)?.hasExpired(now) === false;
  }

  delete(key: string) {
    this.records.delete(key);
  }

  clear() {
    this.records.clear();
    this.orderCounter = 0;
  }

  /** The notices that are on the screen from now on, the newest first. */
  getVisible(limit: number, now: number): QueueRecord[] {
    this.deleteExpired(now);
    const ranked = [...this.records.values()].sort(compareRank);
    ranked.forEach((record, rank) => {
      record.visibleSince = rank < limit ? (record.visibleSince ?? now) : undefined;
    });
    return ranked.slice(0, limit).sort((a, b) => b.order - a.order);
  }

  private deleteExpired(now: number) {
    for (const [key, record] of this.records) {
      if (record.hasExpired(now)) this.records.delete(key);
    }
  }
}
