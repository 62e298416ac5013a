export { NavigationBarAndroid } from './NavigationBarAndroid';
export { useBackHandler } from './useBackHandler';
export { useIsInTransition } from './useIsInTransition';
