export { PulseAnimation } from './PulseAnimation';
export { useLoop } from './useLoop';
export { usePressFeedback } from './usePressFeedback';
