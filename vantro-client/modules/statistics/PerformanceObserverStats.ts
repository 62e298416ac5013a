/*
 * Measures long tasks through the browser's `PerformanceObserver` and reports them at a fixed
 * interval. The observer callback counts tasks and keeps the longest duration; a timer turns the
 * count into a rate, adds it to a running average and emits both figures.
 */
import type { EventEmitter } from 'eventemitter3';
import { RunningAverage } from '../util/numbers';
import { StatisticsEvents } from './StatisticsEvents';

const DEFAULT_INTERVAL_MS = 60_000;

export interface LongTasksStats {
  avgRatePerMinute: number;
  maxDurationMs: number;
}

/** Counts what blocks the script engine for more than 50 ms (https://w3c.github.io/longtasks/). */
export class PerformanceObserverStats {
  private readonly ratePerMinute = new RunningAverage();
  /**
   * Never reset, so it is the longest task since this object was made, across restarts as well.
   */
  private maxDurationMs = 0;
  private observer: PerformanceObserver | undefined;
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor(
    private readonly eventEmitter: EventEmitter,
    private readonly intervalMs = DEFAULT_INTERVAL_MS,
  ) {}

  startObserver(): void {
    // Starting twice must not leave a second observer and timer behind.
    this.stopObserver();
    let taskCount = 0;
    this.observer = new PerformanceObserver(list => {
      for (const { duration } of list.getEntries()) {
        taskCount += 1;
        this.maxDurationMs = Math.max(this.maxDurationMs, duration);
      }
    });
    this.observer.observe({ type: 'longtask' });
    this.timer = setInterval(() => {
      // Scales the count to a minute: 3 tasks within 15,000 ms give 3 * 60,000 / 15,000 = 12.
      this.ratePerMinute.addNext((taskCount * 60_000) / this.intervalMs);
      taskCount = 0;
      this.eventEmitter.emit(StatisticsEvents.LONG_TASKS_STATS, this.getLongTasksStats());
    }, this.intervalMs);
  }

  /**
   * Does nothing harmful before the first start, and keeps the average and the maximum readable
   * afterwards.
   */
  stopObserver(): void {
    clearInterval(this.timer);
    this.observer?.disconnect();
  }

  getLongTasksStats(): LongTasksStats {
    return {
      avgRatePerMinute: this.ratePerMinute.getAverage(),
      maxDurationMs: this.maxDurationMs,
    };
  }
}
