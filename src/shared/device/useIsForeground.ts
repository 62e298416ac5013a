/*
 * Rerenders a component when the app enters or leaves the "active" state.
 */
import { useSyncExternalStore } from 'react';
import { platformAppState } from '../platform';

const isForeground = () => platformAppState.current === 'active';

export const useIsForeground = () =>
  useSyncExternalStore(platformAppState.addListener, isForeground);
