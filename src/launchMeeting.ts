import type { Persistor } from 'redux-persist';
import { closeApp } from './features/app-lifecycle';
import type { LaunchParams } from './features/app-lifecycle';
import { SentryLogger } from './shared/reporting';
import { waitForRehydration } from './shared/store';
import type { AppDispatch } from './shared/store';
import { startApp } from './startApp';

type Run = { launchParams: LaunchParams; store: { dispatch: AppDispatch }; persistor: Persistor };

/** The way from the host's launch parameters into the meeting, unless the module goes away first. */
export async function launchMeeting(
  { launchParams, store: { dispatch }, persistor }: Run,
  signal: AbortSignal,
): Promise<void> {
  try {
    await waitForRehydration(persistor);
    await dispatch(startApp(launchParams, { signal })).unwrap();
  } catch (error) {
    if (signal.aborted) return;
    SentryLogger.logError(error);
    await dispatch(closeApp());
  }
}
