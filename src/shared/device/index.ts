export { copyText, triggerHapticFeedback } from '../platform';
export { AppLocationContext, useAppLocation, type AppLocation } from './appLocation';
export { AppStateTracker } from './AppStateTracker';
export { createUUID } from './createUUID';
export { getDeviceName } from './deviceName';
export {
  isAndroidApi29OrHigher,
  isAndroidApi29OrLower,
  isAndroidApi36OrHigher,
  platformIsAndroid,
  platformIsIOS,
} from './devicePlatform';
export { DevicePowerProvider, type DevicePowerSample } from './DevicePowerProvider';
export { FileCache } from './FileCache';
export {
  DismissKeyboardHOC,
  KeyboardAvoidingView,
  useHideAndroidInputUnderline,
  useKeyboardHeight,
} from './keyboard';
export { deleteLocalFile, getFileSystemDirectories, shareLocalFile } from './localFiles';
export { LockOrientation, Orientation, useOrientation } from './orientation';
export {
  getBatteryInfo,
  getBrightnessInfo,
  getScreenOn,
  getThermalState,
  getUsedMemory,
} from './powerReaders';
export { useIsForeground } from './useIsForeground';
