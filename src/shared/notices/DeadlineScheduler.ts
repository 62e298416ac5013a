import { backgroundTimers } from '../platform';

/** Calls back once at a time of day, also while the app is in the background. */
export class DeadlineScheduler {
  private timer: ReturnType<typeof backgroundTimers.setTimeout> | undefined;

  schedule(time: number, callback: () => void) {
    this.timer = backgroundTimers.setTimeout(callback, Math.max(0, time - Date.now()));
  }

  cancel() {
    if (this.timer !== undefined) backgroundTimers.clearTimeout(this.timer);
    this.timer = undefined;
  }
}
