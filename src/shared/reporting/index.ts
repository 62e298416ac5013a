export { BUNDLE_BUILD_ID } from './build';
export { createSentryEnhancer, type StateMask } from './sentryEnhancer';
export { SentryLogger } from './SentryLogger';
export { useNavigationLogger } from './useNavigationLogger';
export { masked, withoutSecrets } from './withoutSecrets';
