/*
 * Declares the room settings flags; only canDisableAnonymousAccess, off by default, gets a hook
 * here.
 */
import { createFeatureContext, createUseFeatureFlag } from '../../shared/feature-contexts';

export const roomSettingsContext = createFeatureContext()('roomSettings')({
  enabled: true,
  canDisableAnonymousAccess: false,
});

export const useCanDisableAnonymousAccess = createUseFeatureFlag(
  roomSettingsContext,
  'canDisableAnonymousAccess',
);
