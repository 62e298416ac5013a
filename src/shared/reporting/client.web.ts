import { init } from '@sentry/browser';
import type { wrap } from '@sentry/react-native';
import { clientSettings } from './clientSettings';

// The browser's client records clicks by itself.
export const wrapWithTouchBoundary: typeof wrap = Component => Component;

export function startClient(onReady: () => void) {
  init(clientSettings);
  onReady();
}
