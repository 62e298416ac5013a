import { combineReducers } from '@reduxjs/toolkit';
import type { Reducer, StateFromReducersMapObject } from '@reduxjs/toolkit';
import { createTransform, getStoredState, persistReducer } from 'redux-persist';
import type { PersistConfig, Persistor } from 'redux-persist';
import autoMergeLevel2 from 'redux-persist/es/stateReconciler/autoMergeLevel2';
import { deviceStorage } from '../platform';
import { SentryLogger } from '../reporting';
import { promiseWithTimeout } from '../utilities';

const longestLoadMs = 5000;

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- any slice's reducer
type ReducerMap = Record<string, Reducer<any>>;

/** The fields of each slice that are saved on the device. */
export type PersistedFields<Map extends ReducerMap> = {
  [Key in keyof Map]?: readonly (keyof ReturnType<Map[Key]> & string)[];
};

/** Read first values from what earlier versions saved under keys of their own. */
export type LegacyReaders<Map extends ReducerMap> = {
  [Key in keyof Map]?: () => Promise<Partial<ReturnType<Map[Key]>> | undefined>;
};

/** The root reducer, which saves the listed fields and gets them back at the next start. */
export function createPersistedReducer<Map extends ReducerMap>({
  reducerMap,
  whitelist,
  legacyMigrations,
}: {
  reducerMap: Map;
  whitelist: PersistedFields<Map>;
  legacyMigrations: LegacyReaders<Map>;
}) {
  type State = StateFromReducersMapObject<Map>;
  const keys = Object.keys(whitelist);
  const pickSaved = (slice: object, key: string | number | symbol) => {
    const fields: readonly string[] = whitelist[key as string] ?? [];
    return Object.fromEntries(Object.entries(slice).filter(([field]) => fields.includes(field)));
  };
  return persistReducer<State>(
    {
      key: 'state',
      storage: deviceStorage,
      whitelist: keys,
      transforms: [createTransform(pickSaved, pickSaved, { whitelist: keys })],
      stateReconciler: autoMergeLevel2,
      // A device that doesn't answer must not keep anybody out of a meeting. The time-out is our own,
      // since the library's would go on running after the state was loaded.
      getStoredState: config =>
        promiseWithTimeout(loadSaved(config, legacyMigrations), longestLoadMs).catch(
          reportUnreadable,
        ),
      timeout: 0,
    },
    combineReducers(reducerMap) as unknown as Reducer<State>,
  ) as unknown as Reducer<State>;
}

/** A slice that was never saved, also one that a newer version has begun to save, asks its reader. */
async function loadSaved<State>(
  config: PersistConfig<State>,
  readers: Record<string, (() => Promise<unknown>) | undefined>,
) {
  const saved: Record<string, unknown> = {
    ...(await getStoredState(config).catch(reportUnreadable)),
  };
  await Promise.all(
    Object.entries(readers).map(async ([key, read]) => {
      saved[key] ??= await read?.().catch(reportUnreadable);
    }),
  );
  return saved as never;
}

function reportUnreadable(error: unknown): undefined {
  SentryLogger.logError(error);
}

/** Resolves once the saved fields are in the state. */
export function waitForRehydration(persistor: Persistor): Promise<void> {
  return new Promise(resolve => {
    const check = () => {
      if (!persistor.getState().bootstrapped) return;
      unsubscribe();
      resolve();
    };
    const unsubscribe = persistor.subscribe(check);
    check();
  });
}
