/*
 * Declares the noise suppression flag, off by default, and the hook that reads it.
 */
import { createFeatureContext, createUseFeatureFlag } from '../../shared/feature-contexts';

export const noiseSuppressionContext = createFeatureContext()('noiseSuppression')({
  enabled: false,
});

export const useNoiseSuppressionEnabled = createUseFeatureFlag(noiseSuppressionContext, 'enabled');
