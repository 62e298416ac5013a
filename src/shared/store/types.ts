import type { ThunkDispatch, UnknownAction } from '@reduxjs/toolkit';
// Only the type: the registry of all slices stands above everything that uses the store.
import type { RootState } from '../../createStore';
import type { AppExtra as ExtraOf } from './appExtra';

export type { RootState };
export type AppExtra = ExtraOf<RootState>;
export type AppDispatch = ThunkDispatch<RootState, AppExtra, UnknownAction>;

/** What asynchronous actions are typed with. */
export type StoreConfig = {
  state: RootState;
  dispatch: AppDispatch;
  extra: AppExtra;
  serializedErrorType: unknown;
};
