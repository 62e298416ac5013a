import { createListenerMiddleware } from '@reduxjs/toolkit';
import type { Action, ListenerEffectAPI, Middleware, UnknownAction } from '@reduxjs/toolkit';
import { SentryLogger } from '../reporting';
import { isAbortError } from '../utilities';
import type { AppDispatch, AppExtra, RootState } from './types';

/**
 * An action creator, a matcher, or a question about the action and the state after and before it.
 * What `isAnyOf` gives has to be named first, or the effect doesn't learn its action's type.
 */
export type ListenerTrigger<Matched extends Action> =
  | { match: (action: unknown) => action is Matched }
  | ((action: unknown) => action is Matched)
  | ((action: UnknownAction, state: RootState, previousState: RootState) => boolean);

/** The effect gets the services directly, and under `extra` as asynchronous actions do. */
export type ListenerApi = ListenerEffectAPI<RootState, AppDispatch, AppExtra> & AppExtra;

type ListenerOptions<Matched extends Action> = {
  trigger: ListenerTrigger<Matched>;
  effect: (action: Matched, api: ListenerApi) => void | Promise<void>;
};

/** One entry of the listener registry. */
export type ActionListener = ListenerOptions<never>;

export function createActionListenerFactory() {
  return <Matched extends Action = UnknownAction>(listener: ListenerOptions<Matched>) =>
    listener as unknown as ActionListener;
}

export const createActionListener = createActionListenerFactory();

/** Each action meets the listeners in the given order, after the reducers. */
export function createListenerMiddlewareFactory(extra: AppExtra) {
  return (listeners: readonly ActionListener[]): Middleware<object, RootState, AppDispatch> => {
    const { middleware, startListening } = createListenerMiddleware<
      RootState,
      AppDispatch,
      AppExtra
    >({
      extra,
      onError: error => {
        if (!isAbortError(error)) SentryLogger.logError(error);
      },
    });
    for (const { trigger, effect } of listeners) {
      startListening({
        // Knowing the action's type spares asking this listener about every other action.
        ...('match' in trigger ? { actionCreator: trigger } : { predicate: trigger }),
        effect: (action: Action, api: ListenerEffectAPI<RootState, AppDispatch, AppExtra>) =>
          effect(action as never, { ...api, ...extra }),
      } as Parameters<typeof startListening>[0]);
    }
    return middleware;
  };
}
