import type { HostModules } from './types';

// Asked for at each use: a page that only draws components has no host.
export const hostModules: HostModules = {
  get ExternalApiModule() {
    return window.host.modules.ExternalApiModule;
  },
  get AppInfoModule() {
    return window.host.modules.AppInfoModule;
  },
  get BrightnessInfoModule() {
    return window.host.modules.BrightnessInfoModule;
  },
  get ThermalStateModule() {
    return window.host.modules.ThermalStateModule;
  },
  get ScreenStateModule() {
    return window.host.modules.ScreenStateModule;
  },
  get NavigationBarModule() {
    return window.host.modules.NavigationBarModule;
  },
  get LogBridgeModule() {
    return window.host.modules.LogBridgeModule;
  },
  get WiFiStatsModule() {
    return window.host.modules.WiFiStatsModule;
  },
};
