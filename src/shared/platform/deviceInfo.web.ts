import type { DeviceInfo } from './types';

export const deviceInfo: DeviceInfo = {
  getPowerState: () => window.host.deviceInfo.getPowerState(),
  getBrightness: () => window.host.deviceInfo.getBrightness(),
  getUsedMemory: () => window.host.deviceInfo.getUsedMemory(),
  getAppVersion: () => window.host.deviceInfo.getAppVersion(),
  getBuildNumber: () => window.host.deviceInfo.getBuildNumber(),
  getModel: () => window.host.deviceInfo.getModel(),
  getDeviceName: () => window.host.deviceInfo.getDeviceName(),
  // Android 14
  apiLevel: 34,
};
