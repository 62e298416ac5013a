/*
 * Holds the speaker timer's feature flag, off by default, and the hook reading it.
 */
import { createFeatureContext, createUseFeatureFlag } from '../../shared/feature-contexts';

export const speakerTimerContext = createFeatureContext()('speakerTimer')({
  enabled: false,
});

export const useSpeakerTimerEnabled = createUseFeatureFlag(speakerTimerContext, 'enabled');
