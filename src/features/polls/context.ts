/*
 * Declares the polls flag, off by default, and its hook.
 */
import { createFeatureContext, createUseFeatureFlag } from '../../shared/feature-contexts';

export const pollsContext = createFeatureContext()('polls')({
  enabled: false,
});

export const usePollsEnabled = createUseFeatureFlag(pollsContext, 'enabled');
