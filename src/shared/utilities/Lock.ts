import { Deferred } from './Deferred';

/** Open at first. `lock` and `unlock` work as on a door: calling one twice changes nothing. */
export class Lock {
  private opening: Deferred | undefined;
  private lastTurn: Promise<void> = Promise.resolve();

  get isLocked(): boolean {
    return this.opening !== undefined;
  }

  lock(): void {
    this.opening ??= new Deferred();
  }

  unlock(): void {
    this.opening?.resolve();
    this.opening = undefined;
  }

  async waitForUnlock(): Promise<void> {
    await this.opening?.unwrap();
  }

  /** Locks as soon as the lock is free; those who wait get it in the order in which they came. */
  acquire(): Promise<void> {
    this.lastTurn = this.lastTurn.then(async () => {
      while (this.isLocked) await this.waitForUnlock();
      this.lock();
    });
    return this.lastTurn;
  }
}

/** Runs the task while holding the lock, and settles as the task does. */
export async function withLock<T>(lock: Lock, task: () => T | PromiseLike<T>): Promise<T> {
  await lock.acquire();
  try {
    return await task();
  } finally {
    lock.unlock();
  }
}
