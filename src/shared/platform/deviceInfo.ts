/*
 * Gathers facts about the app, the device and its power state, mostly from Expo modules, behind
 * one object. App, system and model texts that are null become an empty string, and a missing API
 * level becomes 0. An unknown battery level, battery state or device name is undefined instead.
 */
import {
  applicationId,
  applicationName,
  nativeApplicationVersion,
  nativeBuildVersion,
} from 'expo-application';
import { BatteryState as State, getPowerStateAsync } from 'expo-battery';
import { getBrightnessAsync } from 'expo-brightness';
import { brand, deviceName, modelName, osName, osVersion, platformApiLevel } from 'expo-device';
import type { BatteryState, DeviceInfo } from './types';

/**
 * Typed over the whole enum, so a state without an entry here doesn't compile.
 */
const batteryStates: Record<State, BatteryState | undefined> = {
  [State.UNKNOWN]: undefined,
  [State.UNPLUGGED]: 'unplugged',
  [State.CHARGING]: 'charging',
  [State.FULL]: 'full',
  [State.NOT_CHARGING]: 'notCharging',
};

export const deviceInfo: DeviceInfo = {
  async getPowerState() {
    const { batteryLevel, batteryState, lowPowerMode } = await getPowerStateAsync();
    // expo-battery reports -1 where it can't tell the level, which must not pass for a charge.
    return {
      batteryLevel: batteryLevel < 0 ? undefined : batteryLevel,
      batteryState: batteryStates[batteryState],
      lowPowerMode,
    };
  },
  getBrightness: getBrightnessAsync,
  async getUsedMemory() {
    // Loaded when needed: it refuses to load without its native half, as in a test.
    const { getUsedMemory } = await import('react-native-device-info');
    return getUsedMemory();
  },
  getAppId: () => applicationId ?? '',
  getAppName: () => applicationName ?? '',
  getAppVersion: () => nativeApplicationVersion ?? '',
  getBuildNumber: () => nativeBuildVersion ?? '',
  getSystemName: () => osName ?? '',
  getSystemVersion: () => osVersion ?? '',
  getBrand: () => brand ?? '',
  getModel: () => modelName ?? '',
  getDeviceName: async () => deviceName ?? undefined,
  apiLevel: platformApiLevel ?? 0,
};
