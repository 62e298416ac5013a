import { createSlice } from '@reduxjs/toolkit';
import type { PayloadAction } from '@reduxjs/toolkit';
import { masked } from '../../shared/reporting';
import type { LaunchParams } from './launchParams';

interface AppLifecycleState {
  /** The platform's word: "active" in the foreground, another one otherwise. */
  appState: string;
  /** Absent until the module has started up. */
  launchParams: LaunchParams | undefined;
}

export const appLifecycleSliceInitialState: AppLifecycleState = {
  appState: 'active',
  launchParams: undefined,
};

export const appLifecycleSlice = createSlice({
  name: 'app-lifecycle',
  initialState: appLifecycleSliceInitialState,
  reducers: {
    setLaunchParams(state, { payload }: PayloadAction<LaunchParams>) {
      state.launchParams = payload;
    },
    setAppState(state, { payload }: PayloadAction<string>) {
      state.appState = payload;
    },
  },
});

export const { setLaunchParams, setAppState } = appLifecycleSlice.actions;

export const maskAppLifecycle = (state: AppLifecycleState) => ({
  ...state,
  launchParams: masked(state.launchParams),
});
