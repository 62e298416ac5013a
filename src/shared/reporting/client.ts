import { init, wrap } from '@sentry/react-native';
import { clientSettings } from './clientSettings';

/** Records every touch, for the trail to a crash. */
export const wrapWithTouchBoundary = wrap;

export function startClient(onReady: () => void) {
  init({
    ...clientSettings,
    // The host app catches native crashes, for itself and for the module.
    autoInitializeNativeSdk: false,
    enableNativeNagger: false,
    onReady,
  });
}
