import { createAsyncThunk as createThunk } from '@reduxjs/toolkit';
import type {
  AsyncThunk,
  AsyncThunkOptions,
  AsyncThunkPayloadCreator,
  AsyncThunkPromise,
} from '@reduxjs/toolkit';
import { Deferred, delay, raceWithAbort } from '../utilities';
import type { RootState, StoreConfig } from './types';

type Creator<Returned, Arg> = AsyncThunkPayloadCreator<Returned, Arg, StoreConfig>;
type Options<Arg> = Pick<AsyncThunkOptions<Arg, StoreConfig>, 'condition' | 'serializeError'>;

const createStoreThunk = createThunk.withTypes<StoreConfig>();

/**
 * Makes an asynchronous action. The rejected action and `unwrap` give the very error that was
 * thrown: callers tell failures apart by it, and reports need its stack.
 */
export const createAsyncThunk = Object.assign(
  (type: string, creator: Creator<unknown, unknown>, options?: Options<unknown>) =>
    createStoreThunk(type, creator, { serializeError: keepError, ...options }),
  { withTypes: () => createAsyncThunk },
) as unknown as typeof createStoreThunk;

function keepError(error: unknown): unknown {
  return error;
}

export class RecallError extends Error {
  override name = 'RecallError';
}

/** True for the outcome of a debounced call that a later one took the place of. */
export function isRecallError(error: unknown): boolean {
  return error instanceof RecallError;
}

/** Every call is pending at once, but only the last one of a burst runs, `debounce` ms later. */
export function createDebouncedAsyncThunk<Returned, Arg = void, PendingMeta = object>(
  type: string,
  creator: Creator<Returned, Arg>,
  {
    debounce,
    getPendingMeta,
    ...options
  }: Options<Arg> & {
    debounce: number;
    getPendingMeta?: (arg: Arg, api: { getState: () => RootState }) => PendingMeta;
  },
): AsyncThunk<Returned, Arg, StoreConfig & { pendingMeta: PendingMeta }> {
  let waitingCall: Deferred<never> | undefined;
  const createDebounced = createAsyncThunk.withTypes<{ pendingMeta: PendingMeta | undefined }>();
  return createDebounced<Returned, Arg>(
    type,
    async (arg, api) => {
      waitingCall?.reject(new RecallError(`${type} was called again`));
      const call = new Deferred<never>();
      waitingCall = call;
      await Promise.race([call.unwrap(), delay(debounce, api.signal)]);
      waitingCall = undefined;
      return (await creator(arg, api)) as Returned;
    },
    {
      ...options,
      getPendingMeta: ({ arg }, api) => getPendingMeta?.(arg, api),
    },
  ) as AsyncThunk<Returned, Arg, StoreConfig & { pendingMeta: PendingMeta }>;
}

/** Runs at once, then refuses further calls until `throttle` ms have passed since that start. */
export function createThrottledAsyncThunk<Returned, Arg = void>(
  type: string,
  creator: Creator<Returned, Arg>,
  { throttle, condition, ...options }: Options<Arg> & { throttle: number },
) {
  let startedAt = -Infinity;
  return createAsyncThunk<Returned, Arg>(type, creator, {
    ...options,
    condition: (arg, api) => {
      if (performance.now() - startedAt < throttle || condition?.(arg, api) === false) return false;
      startedAt = performance.now();
      return true;
    },
  });
}

/** Gives the action's result or its error. When the signal aborts first, the action is aborted too. */
export async function raceThunkWithAbort<Returned>(
  run: Pick<AsyncThunkPromise<Returned, unknown, StoreConfig>, 'abort' | 'unwrap'>,
  signal: AbortSignal,
): Promise<Returned> {
  const abort = () => run.abort();
  if (signal.aborted) abort();
  signal.addEventListener('abort', abort);
  try {
    return await raceWithAbort(run.unwrap(), signal);
  } finally {
    signal.removeEventListener('abort', abort);
  }
}
