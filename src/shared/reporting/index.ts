export { BUNDLE_BUILD_ID } from './build';
export { createSentryEnhancer, masked, type StateMask } from './sentryEnhancer';
export { SentryLogger } from './SentryLogger';
export { useNavigationLogger } from './useNavigationLogger';
