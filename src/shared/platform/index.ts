export { platformAppState } from './appState';
export { backgroundTimers, type TimerId } from './backgroundTimers';
export { deviceInfo, type PowerState } from './deviceInfo';
export { deviceLocales, type DeviceLocale } from './deviceLocales';
export { deviceStorage } from './deviceStorage';
export type { HostEvents } from './host';
export { hostModules } from './hostModules';
export { toolkitVersion } from './toolkitVersion';
