/*
 * Builds the one object through which asynchronous actions and listeners reach services and wait
 * for things to happen. Waiting is left to the two trackers, which this code only asks.
 */
import type { Action } from '@reduxjs/toolkit';
import type { Container } from '../container';
import type { AbortablePromise, ActionTracker, StateTracker, WaitOptions } from './trackers';

/**
 * Action creators fit, since they carry `match`; what `isAnyOf` gives is a bare function and
 * doesn't.
 */
type ActionKind<A extends Action> = { match: (action: unknown) => action is A };

/** What asynchronous actions and listeners get beside the store. */
export interface AppExtra<State> {
  getDependency: Container['get'];
  /** The next action of that kind. */
  waitForAction: {
    <A extends Action>(kind: ActionKind<A>, options?: WaitOptions): AbortablePromise<A>;
    (type: string, options?: WaitOptions): AbortablePromise<Action>;
  };
  /** The state as soon as the predicate holds. */
  when: (predicate: (state: State) => boolean, options?: WaitOptions) => AbortablePromise<State>;
}

export function createAppExtra<State>(
  container: Container,
  actions: ActionTracker,
  states: StateTracker<State>,
): AppExtra<State> {
  // A string is compared with the action's `type`, while a creator decides through its own
  // `match`, which also tells the caller the payload's type.
  const waitForAction = (kind: string | ActionKind<Action>, options?: WaitOptions) =>
    actions.waitFor(
      typeof kind === 'string' ? action => action.type === kind : kind.match,
      options,
    );
  return {
    getDependency: container.get,
    waitForAction: waitForAction as AppExtra<State>['waitForAction'],
    when: (predicate, options) => states.waitFor(predicate, options),
  };
}
