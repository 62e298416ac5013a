import { useEffect, useState } from 'react';
import type { AsyncThunkAction, PayloadAction } from '@reduxjs/toolkit';
import { shallowEqual } from 'react-redux';
import { delay, ignoreUnhandledRejection } from '../utilities';
import { useAppDispatch } from './hooks';
import type { StoreConfig } from './types';

type Thunk<Data, Arg> = {
  (arg: Arg, config?: { signal?: AbortSignal }): AsyncThunkAction<Data, Arg, StoreConfig>;
  fulfilled: { match: (action: unknown) => action is PayloadAction<Data> };
};

type Result<Data> = {
  /** "prepending" while there is nothing to run, or a run still waits for the argument to settle. */
  state: 'prepending' | 'pending' | 'fulfilled' | 'rejected';
  data: Data;
};

/** Runs the action for the screen's current argument; a run for an earlier one is aborted. */
export function useThunk<Data, Arg, Initial extends Data | undefined = undefined>(
  thunk: Thunk<Data, Arg>,
  arg: Arg,
  options: { skip?: boolean; initialData?: Initial; debounce?: number } = {},
): Result<Data | Initial> {
  const { skip = false, debounce = 0 } = options;
  const dispatch = useAppDispatch();
  const [result, setResult] = useState<Result<Data | Initial>>({
    state: 'prepending',
    data: options.initialData as Initial,
  });

  // Screens write the argument in place, so an equal record is the same argument.
  const [settledArg, setSettledArg] = useState(() => arg);
  if (!shallowEqual(arg, settledArg)) setSettledArg(() => arg);

  useEffect(() => {
    if (skip) return;
    const controller = new AbortController();
    const { signal } = controller;
    const run = async () => {
      await delay(debounce, signal);
      setResult(({ data }) => ({ state: 'pending', data }));
      const outcome = await dispatch(thunk(settledArg, { signal }));
      if (signal.aborted) return;
      setResult(({ data }) =>
        thunk.fulfilled.match(outcome)
          ? { state: 'fulfilled', data: outcome.payload }
          : { state: 'rejected', data },
      );
    };
    ignoreUnhandledRejection(run());
    return () => {
      controller.abort();
      setResult(({ data }) => ({ state: 'prepending', data }));
    };
  }, [dispatch, thunk, settledArg, skip, debounce]);

  return result;
}
