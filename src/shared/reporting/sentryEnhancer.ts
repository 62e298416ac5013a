import type { Action, StoreEnhancer } from '@reduxjs/toolkit';
import { addBreadcrumb, addNonEnumerableProperty, getGlobalScope } from '@sentry/core';

/** What of a slice's state may be reported: as a rule keys and counts, never people's data. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each slice names its own state
export type StateMask = (state: any) => unknown;

const bulkyFields = ['conference', 'participant', 'track'];
const reportedStateDepth = 7;

// The store of this run and what may be told of it. Kept beside the store, which refuses to be
// read while a reducer runs.
let readReportedState: (() => Record<string, unknown>) | undefined;

/**
 * Adds the store's state to every error report as far as the slices' masks let it through: a
 * slice without a mask stays out. Nothing is masked until there is an error to report.
 */
export function createSentryEnhancer(masks: Record<string, StateMask>): StoreEnhancer {
  return createStore => (reducer, preloadedState) => {
    let state: unknown;
    readReportedState = () => {
      const slices = (state ?? {}) as Record<string, unknown>;
      return Object.fromEntries(
        Object.entries(masks)
          .filter(([slice]) => slice in slices)
          .map(([slice, mask]) => [slice, reportedStateOf(slices[slice], mask)]),
      );
    };
    const observingReducer: typeof reducer = (previous, action) => {
      recordAction(action);
      const next = reducer(previous, action);
      state = next;
      return next;
    };
    return createStore(observingReducer, preloadedState);
  };
}

/**
 * A mask may meet the broken state that is being reported. Its own failure would be reported too,
 * with the same mask, until the stack is full and the first report lost.
 */
function reportedStateOf(state: unknown, mask: StateMask): unknown {
  try {
    return mask(state);
  } catch {
    return '[Unreadable]';
  }
}

function recordAction(action: Action) {
  const isBulky = bulkyFields.some(field => (action as Record<string, unknown>)[field]);
  if (!isBulky) return;
  addBreadcrumb({
    type: 'info',
    category: 'redux.action',
    data: { type: action.type, payload: 'skipped' },
  });
}

getGlobalScope().addEventProcessor(event => {
  const isError = event.type === undefined;
  if (!isError || !readReportedState) return event;
  const state = { state: { type: 'redux', value: readReportedState() } };
  addNonEnumerableProperty(state, '__sentry_override_normalization_depth__', reportedStateDepth);
  return { ...event, contexts: { ...event.contexts, state } };
});
