/*
 * Exercises the store's tools together on a real store with the app's reducers. `start` wires the
 * container, the trackers and the given listeners as middleware, and returns the store beside the
 * helpers that listeners and asynchronous actions get. Listeners leave their traces in a `Journal`
 * taken from the container or in local arrays, which the tests then compare. Short real delays
 * stand in for the passing of time, so the debounce and throttle times are only a few
 * milliseconds.
 */
import { configureStore, createAction, isAnyOf } from '@reduxjs/toolkit';
import { act, renderHook } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { reducerMap } from '../../createStore';
import { setAppState } from '../../features/app-lifecycle';
import { Container } from '../container';
import { SentryLogger } from '../reporting';
import { createAbortError, delay, isAbortError } from '../utilities';
import {
  ActionTracker,
  createActionListener,
  createActionTrackerMiddleware,
  createAppExtra,
  createAsyncThunk,
  createDebouncedAsyncThunk,
  createListenerMiddlewareFactory,
  createStateTrackerMiddleware,
  createThrottledAsyncThunk,
  isRecallError,
  raceThunkWithAbort,
  StateTracker,
  useThunk,
} from '.';
import type { ActionListener, RootState } from '.';

class Journal {
  readonly lines: unknown[] = [];
}

function start(...listeners: ActionListener[]) {
  const container = new Container();
  container.bind(Journal, () => new Journal());
  const actions = new ActionTracker();
  const states = new StateTracker<RootState>();
  const extra = createAppExtra(container, actions, states);
  const store = configureStore({
    reducer: reducerMap,
    // Asynchronous actions get the same `extra` as the listeners. The serializability check is off
    // because rejected actions carry the thrown error itself, which is no plain value.
    middleware: getDefaultMiddleware =>
      getDefaultMiddleware({ thunk: { extraArgument: extra }, serializableCheck: false })
        .prepend(createActionTrackerMiddleware(actions), createStateTrackerMiddleware(states))
        .concat(createListenerMiddlewareFactory(extra)(listeners)),
  });
  // `lines` shows what the listeners wrote only if the container gives them this same `Journal`.
  return { ...extra, dispatch: store.dispatch, store, journal: container.get(Journal).lines };
}

const appState = (state: RootState) => state.appLifecycle.appState;
const opened = createAction<string>('door/opened');
const closed = createAction<string>('door/closed');
const moved = isAnyOf(opened, closed);

describe('listeners', () => {
  test('meet an action in their order, after the reducers, with services at hand', () => {
    const { dispatch, journal } = start(
      createActionListener({
        trigger: (_action, state, previous) => appState(state) !== appState(previous),
        // Redux Toolkit allows `getOriginalState` only while the effect is still running
        // synchronously, so it can't be moved behind an await.
        effect: (_action, { getState, getOriginalState, getDependency }) => {
          getDependency(Journal).lines.push([appState(getOriginalState()), appState(getState())]);
        },
      }),
      createActionListener({
        trigger: setAppState,
        effect: ({ payload }, { getDependency }) => {
          getDependency(Journal).lines.push(payload.toUpperCase());
        },
      }),
      createActionListener({
        trigger: moved,
        // Takes the service by way of `extra`, the other path that `ListenerApi` offers.
        effect: ({ type, payload }, { extra }) => {
          extra.getDependency(Journal).lines.push(`${type} ${payload.trim()}`);
        },
      }),
    );
    dispatch(setAppState('background'));
    // The state stays as it was, so the first listener is silent, while the one for the action
    // itself writes a second `BACKGROUND`.
    dispatch(setAppState('background'));
    dispatch(closed(' front '));
    // Nothing is awaited before this: an effect runs within `dispatch` up to its first await.
    expect(journal).toEqual([
      ['active', 'background'],
      'BACKGROUND',
      'BACKGROUND',
      'door/closed front',
    ]);
  });

  test('that fail are reported, those that are cancelled are not', async () => {
    const logError = jest.spyOn(SentryLogger, 'logError').mockImplementation();
    const failure = new Error('no such door');
    const { dispatch } = start(
      createActionListener({ trigger: opened, effect: () => Promise.reject(failure) }),
      createActionListener({ trigger: opened, effect: () => Promise.reject(createAbortError()) }),
    );
    dispatch(opened('back'));
    // The rejections reach `onError` only after `dispatch` has returned.
    await delay(0);
    expect(logError.mock.calls).toEqual([[failure]]);
  });
});

describe('waiting', () => {
  test('sees a state that a listener changes again at once', async () => {
    const { dispatch, when } = start(
      createActionListener({
        trigger: (_action, state) => appState(state) === 'inactive',
        effect: (_action, { dispatch: dispatchNext }) => {
          dispatchNext(setAppState('background'));
        },
      }),
    );
    // Has to start before the dispatch: the listener moves the state on to `background` within it,
    // and a later wait would find `inactive` gone.
    const inactive = when(state => appState(state) === 'inactive');
    dispatch(setAppState('inactive'));
    expect(appState(await inactive)).toBe('inactive');
    // The state is already there and no further action comes, so `when` must also accept the
    // present state.
    await when(state => appState(state) === 'background');
  });

  test('ends with the next action of its kind, or with its abort', async () => {
    const { dispatch, waitForAction } = start();
    const controller = new AbortController();
    const next = waitForAction(opened);
    // One wait is ended by its own `abort`, the other by a signal; the controller itself serves as
    // the options, since it has a `signal`.
    const aborted = [waitForAction(opened), waitForAction(opened.type, controller)];
    aborted[0]?.abort();
    controller.abort();
    // Of another kind, so `next` has to pass it over and end with `back`.
    dispatch(closed('front'));
    dispatch(opened('back'));
    expect((await next).payload).toBe('back');
    for (const wait of aborted) expect(isAbortError(await wait.catch(error => error))).toBe(true);
  });
});

describe('asynchronous actions', () => {
  test('hand on the very error that was thrown', async () => {
    // Redux Toolkit's usual serializing would make a new object without `status`; `toBe` asks for
    // the same one.
    const failure = Object.assign(new Error('locked'), { status: 403 });
    const open = createAsyncThunk('door/open', () => Promise.reject(failure));
    await expect(start().dispatch(open()).unwrap()).rejects.toBe(failure);
  });

  test('debounced: every call shows at once, only the last of a burst runs', async () => {
    const sent: string[] = [];
    const rename = createDebouncedAsyncThunk(
      'door/rename',
      async (name: string) => {
        sent.push(name);
        // The length tells the runs apart: 4 for `back`, 5 for `front`.
        return name.length;
      },
      { debounce: 5, getPendingMeta: (name, { getState }) => [name, appState(getState())] },
    );
    const shown: unknown[] = [];
    const { dispatch } = start(
      createActionListener({
        trigger: rename.pending,
        effect: ({ meta }) => {
          shown.push(meta.arg);
        },
      }),
    );
    const first = dispatch(rename('ba'));
    const second = dispatch(rename('back'));
    // Both pending actions are out before the 5 ms have begun to pass.
    expect(shown).toEqual(['ba', 'back']);
    // The second call rejected the first one's wait, so its creator never ran.
    expect(isRecallError(await first.unwrap().catch(error => error))).toBe(true);
    expect(await second.unwrap()).toBe(4);
    expect(sent).toEqual(['back']);
    // The finished burst left no waiting call behind, so this one recalls nobody and runs after
    // its own 5 ms.
    expect(await dispatch(rename('front')).unwrap()).toBe(5);
  });

  test('throttled: a second call within the time never starts', async () => {
    const knock = createThrottledAsyncThunk('door/knock', async () => 'knocked', { throttle: 20 });
    const { dispatch } = start();
    const runs = [dispatch(knock()), dispatch(knock())];
    // A refused call doesn't throw; it resolves to a rejected action, which `fulfilled.match`
    // turns down.
    expect((await Promise.all(runs)).map(knock.fulfilled.match)).toEqual([true, false]);
    // 25 ms is more than the 20 counted from the first start; the refused call didn't move that
    // start.
    await delay(25);
    expect(knock.fulfilled.match(await dispatch(knock()))).toBe(true);
  });

  test('raced with a signal: its abort reaches the work', async () => {
    let workSignal: AbortSignal | undefined;
    // Kept outside so that the test can look at the work's own signal after the race.
    const open = createAsyncThunk('door/open', (_arg: void, { signal }) => {
      workSignal = signal;
      return delay(10_000, signal);
    });
    const controller = new AbortController();
    const race = raceThunkWithAbort(start().dispatch(open()), controller.signal);
    controller.abort();
    expect(isAbortError(await race.catch(error => error))).toBe(true);
    // The race would reject even if the work went on, so this checks that the action was aborted
    // as well.
    expect(workSignal?.aborted).toBe(true);
  });
});

test('a search hook asks for the settled text only and keeps the last result meanwhile', async () => {
  const asked: string[] = [];
  const findDoors = createAsyncThunk('door/find', async ({ text }: { text: string }) => {
    asked.push(text);
    return [text];
  });
  const { store } = start();
  // Every render passes a new argument object, yet the hook must ask once per settled text, as
  // `asked` shows at the end.
  const { result, rerender } = renderHook(
    ({ text }: { text: string }) =>
      useThunk(findDoors, { text }, { skip: text.length < 2, debounce: 10, initialData: [] }),
    {
      initialProps: { text: 'b' },
      wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
    },
  );
  // 30 ms outlasts the debounce of 10, and `act` lets the resulting renders finish.
  const settle = () => act(() => delay(30));
  await settle();
  // One letter is under the minimum of two, so the call is skipped and `initialData` is shown.
  expect(result.current).toEqual({ state: 'prepending', data: [] });
  rerender({ text: 'ba' });
  // Follows before 10 ms are over, so `ba` is never asked for.
  rerender({ text: 'bac' });
  await settle();
  expect(result.current).toEqual({ state: 'fulfilled', data: ['bac'] });
  rerender({ text: 'back' });
  // Nothing has been asked for `back` yet, so the earlier result stays on view.
  expect(result.current.data).toEqual(['bac']);
  await settle();
  expect(asked).toEqual(['bac', 'back']);
});
