import { type TimerId, backgroundTimers } from '../platform';

/** Calls back once at a time of day, also while the app is in the background. */
export class DeadlineScheduler {
  private timer: TimerId | undefined;

  schedule(time: number, callback: () => void) {
    this.timer = backgroundTimers.setTimeout(callback, Math.max(0, time - Date.now()));
  }

  cancel() {
    backgroundTimers.clearTimeout(this.timer);
  }
}
