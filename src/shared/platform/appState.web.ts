/*
 * Takes the app state from window.host and calls a listener only when it differs from the last one
 * that listener knew.
 */
import type { PlatformAppState } from './types';

export const platformAppState: PlatformAppState = {
  get current() {
    return window.host.state.appState;
  },
  addListener(callback) {
    let known = window.host.state.appState;
    return window.host.onChange(({ appState }) => {
      if (appState === known) return;
      known = appState;
      callback(appState);
    });
  },
};
