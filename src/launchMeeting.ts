/*
 * Leads from the launch parameters to the meeting screen: it waits for the stored state, starts
 * the app, loads the room and its surroundings, prepares the local tracks and then navigates. The
 * steps share one store, and each relies on those before it. An error on the way is logged and
 * closes the app, unless the signal was aborted.
 */
import type { Persistor } from 'redux-persist';
import { fetchApplicationContext } from './features/app-context';
import { closeApp, launchRoomNameSelector } from './features/app-lifecycle';
import type { LaunchParams } from './features/app-lifecycle';
import { initLocalTracks } from './features/conference-local-tracks';
import { fetchClusterRegion, fetchRoom, fetchRoomLimit } from './features/room';
import type { Container } from './shared/container';
import { ConferenceRoutes, NavigationRef } from './shared/navigation';
import { SentryLogger } from './shared/reporting';
import { waitForRehydration } from './shared/store';
import type { AppDispatch, RootState } from './shared/store';
import { startApp } from './startApp';

interface Run {
  launchParams: LaunchParams;
  container: Container;
  store: { dispatch: AppDispatch; getState: () => RootState };
  persistor: Persistor;
}

/** The way from the host's launch parameters into the meeting, unless the module goes away first. */
export async function launchMeeting(run: Run, signal: AbortSignal): Promise<void> {
  const { launchParams, store, persistor } = run;
  try {
    await waitForRehydration(persistor);
    // Unwrapping turns a rejected thunk into an exception; without it a failed start would go on
    // into the room.
    await store.dispatch(startApp(launchParams, { signal })).unwrap();
    await enterRoom(run);
  } catch (error) {
    // An abort also lands here as an error, but the module is already gone, so there is nothing to
    // report or close.
    if (signal.aborted) return;
    SentryLogger.logError(error);
    await store.dispatch(closeApp());
  }
}

async function enterRoom({ container, store: { dispatch, getState } }: Run): Promise<void> {
  const roomName = launchRoomNameSelector(getState());
  if (!roomName) throw new Error('Room name is missing in launch params');
  // The requests run side by side, and the first unwrapped one to fail ends the launch.
  await Promise.all([
    dispatch(fetchApplicationContext()).unwrap(),
    dispatch(fetchRoom(roomName)).unwrap(),
    dispatch(fetchRoomLimit(roomName)).unwrap(),
    // The meeting goes without it.
    dispatch(fetchClusterRegion()),
  ]);
  await dispatch(initLocalTracks());
  await container.get(NavigationRef).reset(ConferenceRoutes.Root);
}
