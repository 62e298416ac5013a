export {
  callContext,
  SipIncomingCallEnabledGate,
  useCallEnabled,
  useCorpTelephonyEnabled,
  usePhoneNormalizationIsDisabled,
  useSipIsConfigured,
} from './context';
