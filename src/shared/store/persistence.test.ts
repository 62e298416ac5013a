/*
 * Runs the persisted reducer against the device storage, where each call of `start` stands for one
 * launch of the app. A test changes the state or the storage, flushes, and starts again to see
 * what comes back. Storage is the only thing that two launches share.
 */
import { createSlice, legacy_createStore as createStore } from '@reduxjs/toolkit';
import type { PayloadAction } from '@reduxjs/toolkit';
import { persistStore } from 'redux-persist';
import { deviceStorage } from '../platform';
import { SentryLogger } from '../reporting';
import { createPersistedReducer, waitForRehydration } from '.';

const music = createSlice({
  name: 'music',
  initialState: { volume: 5, song: 'none' },
  reducers: {
    played: ({ volume }, { payload: song }: PayloadAction<string>) => ({
      volume: volume + 1,
      song,
    }),
  },
});
const light = createSlice({
  name: 'light',
  initialState: { isOn: false, colour: 'white' },
  reducers: {},
});

/**
 * With `savesLight` false it acts as an earlier version that didn't save the `light` slice yet.
 */
async function start({ savesLight = true } = {}) {
  const store = createStore(
    createPersistedReducer({
      reducerMap: { music: music.reducer, light: light.reducer },
      whitelist: savesLight ? { music: ['volume'], light: ['colour'] } : { music: ['volume'] },
      legacyMigrations: {
        light: async () => {
          const colour = await deviceStorage.getItem('LIGHT_COLOUR');
          return colour ? { colour } : undefined;
        },
      },
    }),
  );
  const persistor = persistStore(store);
  // Until then the state holds initial values, not the saved ones.
  await waitForRehydration(persistor);
  return { store, persistor };
}

beforeEach(async () => {
  // Otherwise one test's saved state would be loaded by the next.
  for (const key of await deviceStorage.getAllKeys()) await deviceStorage.removeItem(key);
});

test('the listed fields alone come back at the next start; a pause ends the saving', async () => {
  const { store, persistor } = await start();
  store.dispatch(music.actions.played('waltz'));
  await persistor.flush();
  persistor.pause();
  store.dispatch(music.actions.played('tango'));
  await persistor.flush();

  const next = await start();
  // The waltz raised the volume from 5 to 6 and was saved. The tango's 7 came after the pause, and
  // `song` isn't listed, so it is back at its initial value.
  expect(next.store.getState().music).toEqual({ volume: 6, song: 'none' });
});

test('what an earlier version kept counts until the slice itself has been saved', async () => {
  const { persistor } = await start({ savesLight: false });
  await persistor.flush();
  await deviceStorage.setItem('LIGHT_COLOUR', 'red');

  const upgraded = await start();
  // The saved state has no `light`, so its reader is asked; `isOn` comes from the initial state.
  expect(upgraded.store.getState().light).toEqual({ isOn: false, colour: 'red' });
  await upgraded.persistor.flush();
  await deviceStorage.setItem('LIGHT_COLOUR', 'blue');
  // Now `light` itself is saved, so the reader isn't asked and blue goes unseen.
  expect((await start()).store.getState().light.colour).toBe('red');
});

test('an unreadable saved state is reported and the module starts without it', async () => {
  const logError = jest.spyOn(SentryLogger, 'logError').mockImplementation();
  const { persistor } = await start();
  await persistor.flush();
  // JSON that is cut off can't be parsed, whichever key it stands under.
  for (const key of await deviceStorage.getAllKeys()) await deviceStorage.setItem(key, '{"mus');
  expect((await start()).store.getState().music.volume).toBe(5);
  expect(logError).toHaveBeenCalledTimes(1);
});
