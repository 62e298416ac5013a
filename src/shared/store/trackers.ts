import { isAction } from '@reduxjs/toolkit';
import type { Action, Middleware } from '@reduxjs/toolkit';
import { createAbortError, Deferred, ignoreUnhandledRejection } from '../utilities';

/** Rejects with the abort error after `abort`; an aborted wait that nobody awaits is no failure. */
export type AbortablePromise<T> = Promise<T> & { abort: () => void };

export type WaitOptions = { signal?: AbortSignal };

type Wait<Seen> = { accepts: (seen: Seen) => boolean; outcome: Deferred<Seen> };

class Tracker<Seen> {
  private readonly waits = new Set<Wait<Seen>>();

  record(seen: Seen): void {
    for (const wait of this.waits) this.check(wait, seen);
  }

  waitFor(accepts: (seen: Seen) => boolean, { signal }: WaitOptions = {}): AbortablePromise<Seen> {
    const wait: Wait<Seen> = { accepts, outcome: new Deferred() };
    const abort = () => {
      this.waits.delete(wait);
      wait.outcome.reject(createAbortError());
    };
    this.waits.add(wait);
    if (signal?.aborted) abort();
    signal?.addEventListener('abort', abort);
    const promise = wait.outcome
      .unwrap()
      .finally(() => signal?.removeEventListener('abort', abort));
    return Object.assign(ignoreUnhandledRejection(promise), { abort });
  }

  private check(wait: Wait<Seen>, seen: Seen): void {
    try {
      if (!wait.accepts(seen)) return;
      wait.outcome.resolve(seen);
    } catch (error) {
      // The fault lies with whoever waits, not with whoever dispatched.
      wait.outcome.reject(error);
    }
    this.waits.delete(wait);
  }
}

/** Whoever waits for an action goes on after the reducers and the listeners have met it. */
export class ActionTracker extends Tracker<Action> {}

export class StateTracker<State> extends Tracker<State> {
  private recorded: State | undefined;
  private getState: (() => State) | undefined;

  follow(getState: () => State): void {
    this.getState = getState;
  }

  recordCurrent(): void {
    const state = this.getState?.();
    if (state === undefined || state === this.recorded) return;
    this.recorded = state;
    this.record(state);
  }

  /** Ends at once when the state is already as awaited. */
  override waitFor(accepts: (state: State) => boolean, options?: WaitOptions) {
    const wait = super.waitFor(accepts, options);
    if (this.getState) this.record(this.getState());
    return wait;
  }
}

export function createActionTrackerMiddleware(tracker: ActionTracker): Middleware {
  return () => next => action => {
    if (isAction(action)) tracker.record(action);
    return next(action);
  };
}

export function createStateTrackerMiddleware<State>(
  tracker: StateTracker<State>,
): Middleware<object, State> {
  return ({ getState }) => {
    tracker.follow(getState);
    return next => action => {
      // A listener may dispatch before the action that woke it has returned from here: what that
      // action had made of the state is seen now, or never.
      tracker.recordCurrent();
      const result = next(action);
      tracker.recordCurrent();
      return result;
    };
  };
}
