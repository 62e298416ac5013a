/*
 * Sets up the conference feature context with its default flags and limits, and a hook that reads
 * the multi-screen sharing flag from it.
 */
import { createFeatureContext, createUseFeatureFlag } from '../../shared/feature-contexts';

export const conferenceContext = createFeatureContext()('conference')({
  enabled: true,
  enableMultiScreenSharing: false,
  maxAllConferencesUsersCount: 0,
  maxConferencesCount: 0,
  maxConferenceUsersCount: 0,
});

export const useMultiScreenSharingEnabled = createUseFeatureFlag(
  conferenceContext,
  'enableMultiScreenSharing',
);
