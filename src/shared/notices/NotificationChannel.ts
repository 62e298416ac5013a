/*
 * Keeps a list of the notices in view and tells listeners when it differs. Showing, updating,
 * hiding, clearing and a change of visibility all end in recalculate, which asks the queue what is
 * visible now, emits if the list changed and sets one timer for the next notice to run out. That
 * timer calls recalculate again, so the chain goes on until no visible notice has a deadline.
 */
import { TypedEventEmitter } from '../utilities';
import { DeadlineScheduler } from './DeadlineScheduler';
import { NotificationQueue } from './NotificationQueue';
import type { NotificationsVisibility } from './NotificationsVisibility';
import type { QueueRecord } from './QueueRecord';
import type { Notice } from './notice';

const STACK_LIMIT = 2;

export type VisibleNotice = Notice & { id: string };

/** Decides which notices are on the screen, in which order and for how long. */
export class NotificationChannel {
  private readonly queue = new NotificationQueue();
  private readonly scheduler = new DeadlineScheduler();
  private readonly emitter = new TypedEventEmitter<{ change: void }>();
  private readonly stopFollowingVisibility: () => void;
  private visibleNotifications: readonly VisibleNotice[] = [];

  constructor(private readonly visibility: NotificationsVisibility) {
    this.stopFollowingVisibility = visibility.addEventListener(() => this.recalculate());
  }

  show(notice: Notice) {
    this.queue.upsert(notice, Date.now());
    this.recalculate();
  }

  update(notice: Notice) {
    this.queue.update(notice, Date.now());
    this.recalculate();
  }

  /**
   * A notice that has run out counts as gone, even if the queue hasn't deleted it yet.
   */
  has(key: string): boolean {
    return this.queue.has(key, Date.now());
  }

  hide(key: string) {
    this.queue.delete(key);
    this.recalculate();
  }

  clear() {
    this.queue.clear();
    this.recalculate();
  }

  /** The same list until what it shows changes. */
  getSnapshot(): readonly VisibleNotice[] {
    return this.visibleNotifications;
  }

  addEventListener(listener: () => void) {
    return this.emitter.addEventListener('change', listener);
  }

  dispose() {
    this.stopFollowingVisibility();
    this.scheduler.cancel();
    this.emitter.clear();
    this.queue.clear();
  }

  private recalculate() {
    // With a limit of 0 each record loses its visibleSince, so while hidden a notice ages by its
    // deadline alone and no timer is set.
    const limit = this.visibility.isVisible ? STACK_LIMIT : 0;
    const records = this.queue.getVisible(limit, Date.now());
    const notices = records.map(toVisibleNotice);
    // JSON leaves functions out, so a new onPress alone is no change and the old list keeps its
    // identity.
    if (JSON.stringify(notices) !== JSON.stringify(this.visibleNotifications)) {
      this.visibleNotifications = notices;
      this.emitter.emit('change');
    }

    // The scheduler remembers just its latest timer, so the one before has to be cancelled first.
    this.scheduler.cancel();
    // Persistent notices have no hideDeadline and drop out here. With 5000 and 8000 left, the
    // timer is set for 5000.
    const deadlines = records.flatMap(({ hideDeadline }) => hideDeadline ?? []);
    if (deadlines.length > 0) {
      this.scheduler.schedule(Math.min(...deadlines), () => this.recalculate());
    }
  }
}

/**
 * A notice that is replaced by one with the same texts isn't drawn again, so its buttons ask the
 * record what to do when they are pressed.
 */
function toVisibleNotice(record: QueueRecord): VisibleNotice {
  const { id, notification: notice } = record;
  if (notice.kind === 'action') {
    const onPress = () => {
      // Read at the press, because replacing or updating a notice puts the new one into this same
      // record.
      const { notification } = record;
      if (notification.kind === 'action') notification.action.onPress();
    };
    return { ...notice, id, action: { ...notice.action, onPress } };
  }
  if (notice.kind === 'decision') {
    const press = (button: 'accept' | 'decline') => () => {
      const { notification } = record;
      if (notification.kind === 'decision') notification[button].onPress();
    };
    return {
      ...notice,
      id,
      accept: { ...notice.accept, onPress: press('accept') },
      decline: { ...notice.decline, onPress: press('decline') },
    };
  }
  return { ...notice, id };
}
