import { AppState } from 'react-native';
import type { PlatformAppState } from './types';

export const platformAppState: PlatformAppState = {
  get current() {
    // Not known before the first screen is attached, which happens in the foreground.
    return AppState.currentState ?? 'active';
  },
  addListener(callback) {
    const subscription = AppState.addEventListener('change', callback);
    return () => subscription.remove();
  },
};
