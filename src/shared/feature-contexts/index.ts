export { createFeatureContext } from './createFeatureContext';
export type { FeatureContext } from './createFeatureContext';
export { FeatureContextManager } from './FeatureContextManager';
export { FeatureContextManagerProvider } from './FeatureContextManagerProvider';
export { createFlagGate, createUseFeatureFlag } from './flagAccessors';
