/*
 * Declares the messenger room flags, both off by default, and one hook that covers the two.
 */
import { createFeatureContext, createUseFeatureFlag } from '../../shared/feature-contexts';

export const messengerRoomContext = createFeatureContext()('messengerRoom')({
  enabled: false,
  integrationEnabled: false,
});

export const useMessengerRoomFlags = createUseFeatureFlag(
  messengerRoomContext,
  'enabled',
  'integrationEnabled',
);
