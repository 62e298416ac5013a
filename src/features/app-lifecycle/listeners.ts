import { AppStateTracker } from '../../shared/device';
import { createActionListener } from '../../shared/store';
import { setAppState } from './slice';

// The store's very first action starts it, so that no change is missed. The tracker ends the
// subscription when the module shuts down.
export const syncAppStateListener = createActionListener({
  trigger: () => true,
  effect: (_action, { dispatch, getState, getDependency, unsubscribe }) => {
    unsubscribe();
    const tracker = getDependency(AppStateTracker);
    const sync = () => {
      const { currentState } = tracker;
      if (currentState !== getState().appLifecycle.appState) dispatch(setAppState(currentState));
    };
    tracker.addEventListener(sync);
    sync();
  },
});

export const appLifecycleActionListeners = [syncAppStateListener];
