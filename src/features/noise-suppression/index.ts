export { noiseSuppressionContext, useNoiseSuppressionEnabled } from './context';
