export { createAppExtra } from './appExtra';
export {
  createAsyncThunk,
  createDebouncedAsyncThunk,
  createThrottledAsyncThunk,
  isRecallError,
  raceThunkWithAbort,
  RecallError,
} from './asyncActions';
export { useAppDispatch, useAppSelector } from './hooks';
export {
  createActionListener,
  createActionListenerFactory,
  createListenerMiddlewareFactory,
} from './listeners';
export type { ActionListener, ListenerApi } from './listeners';
export { createPersistedReducer, waitForRehydration } from './persistence';
export type { LegacyReaders, PersistedFields } from './persistence';
export { StoreService } from './StoreService';
export {
  ActionTracker,
  createActionTrackerMiddleware,
  createStateTrackerMiddleware,
  StateTracker,
} from './trackers';
export type { AbortablePromise, WaitOptions } from './trackers';
export type { AppDispatch, AppExtra, RootState } from './types';
export { useThunk } from './useThunk';
