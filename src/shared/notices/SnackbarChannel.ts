/*
 * Holds one snackbar for five seconds; a new one replaces it at once, without a queue. Showing,
 * hiding, clearing and a change of visibility end in recalculate, which drops a snackbar past its
 * deadline, resets the timer and emits. While the screen is hidden the deadline runs on, but no
 * timer is set and getSnapshot returns undefined.
 */
import type { IconName } from '../meldo-ui-kit/icons';
import { TypedEventEmitter, generateUniqueId } from '../utilities';
import { DeadlineScheduler } from './DeadlineScheduler';
import type { NotificationsVisibility } from './NotificationsVisibility';

const TTL_MS = 5000;

export interface SnackbarContent {
  title: string;
  description?: string;
  icon?: IconName;
  testID?: string;
}

export interface Snackbar {
  id: string;
  content: SnackbarContent;
  color: 'error' | 'neutral';
}

/** Tells the outcome of what somebody just did, one at a time. */
export class SnackbarChannel {
  private readonly scheduler = new DeadlineScheduler();
  private readonly emitter = new TypedEventEmitter<{ change: void }>();
  private readonly stopFollowingVisibility: () => void;
  private active: { snackbar: Snackbar; deadline: number } | undefined;

  constructor(private readonly visibility: NotificationsVisibility) {
    this.stopFollowingVisibility = visibility.addEventListener(() => this.recalculate());
  }

  showError(content: SnackbarContent) {
    // The icon comes after the spread, so an explicit undefined gets the default too.
    this.show('error', { ...content, icon: content.icon ?? 'signs/aWarning' });
  }

  showInfo(content: SnackbarContent) {
    this.show('neutral', { ...content, icon: content.icon ?? 'signs/aInfo' });
  }

  hide(id: string) {
    // A late call with the id of a replaced snackbar leaves the current one alone.
    if (this.active?.snackbar.id === id) this.active = undefined;
    this.recalculate();
  }

  clear() {
    this.active = undefined;
    this.recalculate();
  }

  getSnapshot(): Snackbar | undefined {
    return this.visibility.isVisible ? this.active?.snackbar : undefined;
  }

  addEventListener(listener: () => void) {
    return this.emitter.addEventListener('change', listener);
  }

  dispose() {
    this.stopFollowingVisibility();
    this.scheduler.cancel();
    this.emitter.clear();
  }

  private show(color: Snackbar['color'], content: SnackbarContent) {
    const snackbar = { id: generateUniqueId(), content, color };
    this.active = { snackbar, deadline: Date.now() + TTL_MS };
    this.recalculate();
  }

  private recalculate() {
    // No timer runs while hidden, so this also removes what ran out before the screen came back.
    if (this.active && Date.now() >= this.active.deadline) this.active = undefined;
    this.scheduler.cancel();
    if (this.active && this.visibility.isVisible) {
      this.scheduler.schedule(this.active.deadline, () => this.recalculate());
    }
    // Emitted even when nothing changed; getSnapshot then returns the same object as before.
    this.emitter.emit('change');
  }
}
