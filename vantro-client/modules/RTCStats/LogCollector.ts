/*
 * Turns log calls into text lines and buffers them until their total length reaches a limit, then
 * hands the batch to a storage. While the storage isn't ready the lines wait, and the oldest give
 * way to new ones. `length` is the sum of the buffered lines' lengths, so the two must change
 * together.
 */
import { levels } from '../util/logger';
import type { LogLevel, LogTransport } from '../util/logger';

export interface LogStorage {
  isReady(): boolean;
  storeLogs(logs: string[]): void;
}

/** Hands log lines to its storage, many at a time. */
export class LogCollector implements LogTransport {
  readonly trace = this.collect(levels.TRACE);
  readonly debug = this.collect(levels.DEBUG);
  readonly info = this.collect(levels.INFO);
  readonly log = this.collect(levels.LOG);
  readonly warn = this.collect(levels.WARN);
  readonly error = this.collect(levels.ERROR);

  private lines: string[] = [];
  private length = 0;

  constructor(
    private readonly storage: LogStorage,
    private readonly maxEntryLength: number,
  ) {}

  flush(): void {
    if (!this.lines.length || !this.storage.isReady()) return;
    // Emptied before the hand-over, so a line logged during `storeLogs` starts the next batch.
    const { lines } = this;
    this.lines = [];
    this.length = 0;
    this.storage.storeLogs(lines);
  }

  private collect(level: LogLevel) {
    return (...args: unknown[]) => {
      const line = `${new Date().toISOString()} ${level} ${args.map(toText).join(' ')}`;
      this.lines.push(line);
      this.length += line.length;
      if (this.length < this.maxEntryLength) return;
      // If this hands over, `length` is 0 and the loop below ends at once. Otherwise, with a limit
      // of 100 and lines of 60 and 50, the first is dropped and 50 remain.
      this.flush();
      // Before there is a line to the server, the latest are the ones worth keeping.
      while (this.length >= this.maxEntryLength) this.length -= this.lines.shift()!.length;
    };
  }
}

function toText(value: unknown): string {
  // `JSON.stringify` would make `{}` of a plain error.
  if (value instanceof Error) return value.stack ?? String(value);
  if (typeof value !== 'object') return String(value);
  try {
    return JSON.stringify(value);
  } catch {
    return String(value);
  }
}
