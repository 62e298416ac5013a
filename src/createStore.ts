/*
 * Builds the Redux store of a run and ties it to the run's container. The container and two
 * trackers go into one extra object, which thunks and listeners both receive, and so they reach
 * the same services. The reducers are wrapped so that chosen fields outlast the meeting, and an
 * enhancer gets a mask for each slice to use in crash reports. A new slice needs an entry in the
 * reducer map and a mask.
 */
import { configureStore } from '@reduxjs/toolkit';
import type { StateFromReducersMapObject } from '@reduxjs/toolkit';
import { persistStore } from 'redux-persist';
import { createListenerMiddleware } from './createListenerMiddleware';
import { appContextSlice, maskAppContext } from './features/app-context/slice';
import { appLifecycleSlice, maskAppLifecycle } from './features/app-lifecycle/slice';
import { conferenceSlice, maskConference } from './features/conference/slice';
import { readEarlierMediaState } from './features/conference-local-tracks/readEarlierMediaState';
import { conferenceLocalTracksSlice } from './features/conference-local-tracks/slice';
import { maskRoom, roomSlice } from './features/room/slice';
import type { Container } from './shared/container';
import { createSentryEnhancer } from './shared/reporting';
import type { StateMask } from './shared/reporting';
import {
  ActionTracker,
  createActionTrackerMiddleware,
  createAppExtra,
  createPersistedReducer,
  createStateTrackerMiddleware,
  StateTracker,
  StoreService,
} from './shared/store';
import type { LegacyReaders, PersistedFields } from './shared/store';

/** All shared state, each slice written only by its own feature. */
export const reducerMap = {
  appContext: appContextSlice.reducer,
  appLifecycle: appLifecycleSlice.reducer,
  conference: conferenceSlice.reducer,
  conferenceLocalTracks: conferenceLocalTracksSlice.reducer,
  room: roomSlice.reducer,
};

/**
 * Derived from the map, so a slice added there shows up in the type, and the masks below no longer
 * compile until it has one.
 */
export type RootState = StateFromReducersMapObject<typeof reducerMap>;

/** What crash reports may tell of each slice. */
const stateMasks: Record<keyof RootState, StateMask> = {
  appContext: maskAppContext,
  appLifecycle: maskAppLifecycle,
  conference: maskConference,
  // Returns the slice unchanged, so whatever is added to it may appear in crash reports.
  conferenceLocalTracks: state => state,
  room: maskRoom,
};

/** What the device keeps until the next meeting. */
export const whitelist: PersistedFields<typeof reducerMap> = {
  conferenceLocalTracks: ['preferredMediaState'],
};

/** First values for those fields from what earlier versions kept. */
export const legacyPersistMigrations: LegacyReaders<typeof reducerMap> = {
  conferenceLocalTracks: readEarlierMediaState,
};

export function createStore(container: Container) {
  // The same two trackers go to the extra object and to the middleware below: what the middleware
  // records is what thunks and listeners can read.
  const actionTracker = new ActionTracker();
  const stateTracker = new StateTracker<RootState>();
  const extra = createAppExtra(container, actionTracker, stateTracker);

  const store = configureStore({
    reducer: createPersistedReducer({
      reducerMap,
      whitelist,
      legacyMigrations: legacyPersistMigrations,
    }),
    // An action passes the two trackers, then the thunk middleware, then the listeners. Being
    // first, the trackers also meet thunks, which are functions; the listeners come after the
    // thunk middleware, which keeps those from them.
    middleware: getDefaultMiddleware =>
      getDefaultMiddleware({
        thunk: { extraArgument: extra },
        // Actions carry errors and callbacks, and checking the state at every action costs too much.
        serializableCheck: false,
        immutableCheck: false,
        actionCreatorCheck: false,
      })
        .prepend(
          createActionTrackerMiddleware(actionTracker),
          createStateTrackerMiddleware(stateTracker),
        )
        .concat(createListenerMiddleware(extra)),
    // The default enhancers must stay in the list, because the middleware comes in through them.
    enhancers: getDefaultEnhancers =>
      getDefaultEnhancers().concat(createSentryEnhancer(stateMasks)),
  });
  // Starts to read the kept fields. That ends later, so the store is returned with its initial
  // values and the kept ones may follow.
  const persistor = persistStore(store);
  // Bound only now that the store exists, so nothing may ask the container for StoreService while
  // the store is being built.
  container.bind(StoreService, () => new StoreService(() => store));
  // `as const` keeps this a pair with a type for each place; otherwise both would have the union
  // of the two types.
  return [store, persistor] as const;
}
