import { AppState } from 'react-native';

export interface PlatformAppState {
  /** "active" while the app is in the foreground. */
  readonly current: string;
  /** Returns the function that removes the listener. */
  addListener(callback: (state: string) => void): () => void;
}

export const platformAppState: PlatformAppState = {
  get current() {
    // React Native knows no state before the first screen is attached.
    return AppState.currentState ?? 'active';
  },
  addListener(callback) {
    const subscription = AppState.addEventListener('change', callback);
    return () => subscription.remove();
  },
};
