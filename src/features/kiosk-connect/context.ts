/*
 * Declares the kiosk flags, both off by default, and a hook for enabled.
 */
import { createFeatureContext, createUseFeatureFlag } from '../../shared/feature-contexts';

export const kioskContext = createFeatureContext()('kiosk')({
  enabled: false,
  kioskCodeInConferenceAvailable: false,
});

export const useKioskEnabled = createUseFeatureFlag(kioskContext, 'enabled');
