import { setLaunchParams } from './features/app-lifecycle';
import type { LaunchParams } from './features/app-lifecycle';
import { createAsyncThunk } from './shared/store';

/** Brings up what has to run before the room is joined, in this order. */
export const startApp = createAsyncThunk(
  'startApp',
  async (launchParams: LaunchParams, { dispatch }) => {
    dispatch(setLaunchParams(launchParams));
  },
);
