import {
  createFeatureContext,
  createFlagGate,
  createUseFeatureFlag,
} from '../../shared/feature-contexts';

export const callContext = createFeatureContext()('call')({
  enabled: false,
  sipEnabled: false,
  sipConfigured: false,
  enableIncomingCall: false,
  disableFrontNormalization: true,
  corpTelephonyEnabled: false,
});

export const useCallEnabled = createUseFeatureFlag(callContext, 'enabled');

const useSipFlags = createUseFeatureFlag(callContext, 'sipEnabled', 'sipConfigured');
export const useSipIsConfigured = () => useSipFlags().every(Boolean);

export const SipIncomingCallEnabledGate = createFlagGate(callContext, 'enableIncomingCall');

export const usePhoneNormalizationIsDisabled = createUseFeatureFlag(
  callContext,
  'disableFrontNormalization',
);

export const useCorpTelephonyEnabled = createUseFeatureFlag(callContext, 'corpTelephonyEnabled');
