import type { DeviceInfo } from './types';

export const deviceInfo: DeviceInfo = {
  getPowerState: () => window.host.deviceInfo.getPowerState(),
  getBrightness: () => window.host.deviceInfo.getBrightness(),
  getUsedMemory: () => window.host.deviceInfo.getUsedMemory(),
  getAppId: () => window.host.deviceInfo.getAppId(),
  getAppName: () => window.host.deviceInfo.getAppName(),
  getAppVersion: () => window.host.deviceInfo.getAppVersion(),
  getBuildNumber: () => window.host.deviceInfo.getBuildNumber(),
  getSystemName: () => window.host.deviceInfo.getSystemName(),
  getSystemVersion: () => window.host.deviceInfo.getSystemVersion(),
  getBrand: () => window.host.deviceInfo.getBrand(),
  getModel: () => window.host.deviceInfo.getModel(),
  getDeviceName: () => window.host.deviceInfo.getDeviceName(),
  // Android 14
  apiLevel: 34,
};
