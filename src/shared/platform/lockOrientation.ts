import { lockAsync, OrientationLock, unlockAsync } from 'expo-screen-orientation';
import { ignoreUnhandledRejection } from '../utilities';

const locks = {
  portrait: OrientationLock.PORTRAIT_UP,
  landscape: OrientationLock.LANDSCAPE,
};

/** Returns the function that lets the screen turn again. A browser only locks a full screen. */
export function lockOrientation(orientation: keyof typeof locks): () => void {
  void ignoreUnhandledRejection(lockAsync(locks[orientation]));
  return () => void ignoreUnhandledRejection(unlockAsync());
}
