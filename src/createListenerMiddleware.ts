import { appLifecycleActionListeners } from './features/app-lifecycle/listeners';
import { createListenerMiddlewareFactory } from './shared/store';
import type { AppExtra } from './shared/store';

/** Every listener of the module. An action meets them in this order. */
export const createListenerMiddleware = (extra: AppExtra) =>
  createListenerMiddlewareFactory(extra)([...appLifecycleActionListeners]);
