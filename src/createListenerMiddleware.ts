import { appContextActionListeners } from './features/app-context/listeners';
import { appLifecycleActionListeners } from './features/app-lifecycle/listeners';
import { codepushIntegrationActionListeners } from './features/codepush-integration/listeners';
import { conferenceActionListeners } from './features/conference/listeners';
import { conferenceLocalTracksActionListeners } from './features/conference-local-tracks/listeners';
import { conferenceLocalTracksSyncActionListeners } from './features/conference-local-tracks/syncListeners';
import { plainMeetingActionListeners } from './features/plain-meeting/listeners';
import { roomActionListeners } from './features/room/listeners';
import { createListenerMiddlewareFactory } from './shared/store';
import type { AppExtra } from './shared/store';
import {
  syncFeatureContextStateListener,
  syncRemoteConfigContextListener,
} from './syncFeatureContexts';

/** Every listener of the module. An action meets them in this order. */
export const createListenerMiddleware = (extra: AppExtra) =>
  createListenerMiddlewareFactory(extra)([
    syncFeatureContextStateListener,
    syncRemoteConfigContextListener,
    ...appContextActionListeners,
    ...appLifecycleActionListeners,
    ...codepushIntegrationActionListeners,
    ...conferenceActionListeners,
    ...conferenceLocalTracksActionListeners,
    ...conferenceLocalTracksSyncActionListeners,
    ...roomActionListeners,
    ...plainMeetingActionListeners,
  ]);
