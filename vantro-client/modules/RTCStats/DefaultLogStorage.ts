/*
 * Passes batches of log lines to the statistics trace as `logs` entries, and is ready only while a
 * trace exists.
 */
import type { LogStorage } from './LogCollector';
import type { RTCStats } from './RTCStats';

/** Logs travel with the trace. */
export class DefaultLogStorage implements LogStorage {
  constructor(private readonly rtcStats: typeof RTCStats) {}

  isReady(): boolean {
    return this.rtcStats.isTraceAvailable();
  }

  storeLogs(logs: string[]): void {
    this.rtcStats.sendStatsEntry('logs', null, logs);
  }
}
