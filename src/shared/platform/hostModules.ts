import { DeviceEventEmitter, NativeModules } from 'react-native';
import type { HostModules } from './types';

export const hostModules: HostModules = {
  ExternalApiModule: {
    sendReadyToClose(url) {
      NativeModules.ExternalApiModule?.sendReadyToClose(url ?? null);
    },
    addListener(event, callback) {
      const subscription = DeviceEventEmitter.addListener(event, callback);
      return () => subscription.remove();
    },
  },
  get AppInfoModule() {
    return NativeModules.AppInfoModule;
  },
  get BrightnessInfoModule() {
    return NativeModules.BrightnessInfoModule;
  },
  get ThermalStateModule() {
    return NativeModules.ThermalStateModule;
  },
  get ScreenStateModule() {
    return NativeModules.ScreenStateModule;
  },
  get NavigationBarModule() {
    return NativeModules.NavigationBarModule;
  },
  get LogBridgeModule() {
    return NativeModules.LogBridgeModule;
  },
  get WiFiStatsModule() {
    return NativeModules.WiFiStatsModule;
  },
};
