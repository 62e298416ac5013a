export { platformAppState } from './appState';
export { backKey } from './backKey';
export { backgroundTimers } from './backgroundTimers';
export { copyText } from './clipboard';
export { deviceInfo } from './deviceInfo';
export { deviceLocales, type DeviceLocale } from './deviceLocales';
export { deviceStorage } from './deviceStorage';
export { downloadFile } from './downloadFile';
export { files } from './files';
export { triggerHapticFeedback } from './haptics';
export { hostModules } from './hostModules';
export { lockOrientation } from './lockOrientation';
export { mediaEngine } from './mediaEngine';
export { networkMonitor } from './networkMonitor';
export { permissions } from './permissions';
export { runCodePushSync } from './runCodePushSync';
export { showAlert } from './showAlert';
export { toolkitVersion } from './toolkitVersion';
export type {
  AudioPlayback,
  FileSystemDirectories,
  HostEvents,
  LogLevel,
  NetworkState,
  PickedFile,
  PlatformPermission,
  PlatformPermissionStatus,
  PowerState,
  TimerId,
} from './types';
