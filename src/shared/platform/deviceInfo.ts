import { nativeApplicationVersion, nativeBuildVersion } from 'expo-application';
import { BatteryState, getPowerStateAsync } from 'expo-battery';
import { getBrightnessAsync } from 'expo-brightness';
import { deviceName, modelName, platformApiLevel } from 'expo-device';

export interface PowerState {
  /** From 0 to 1; absent when the device doesn't tell. */
  batteryLevel?: number;
  batteryState?: 'unplugged' | 'charging' | 'full' | 'notCharging';
  lowPowerMode?: boolean;
}

export interface DeviceInfo {
  getPowerState(): Promise<PowerState>;
  /** From 0 to 1. */
  getBrightness(): Promise<number>;
  /** In bytes. */
  getUsedMemory(): Promise<number | undefined>;
  getAppVersion(): string;
  getBuildNumber(): string;
  getModel(): string;
  getDeviceName(): Promise<string | undefined>;
  /** Android's API level. */
  readonly apiLevel: number;
}

const batteryStates: Record<BatteryState, PowerState['batteryState']> = {
  [BatteryState.UNKNOWN]: undefined,
  [BatteryState.UNPLUGGED]: 'unplugged',
  [BatteryState.CHARGING]: 'charging',
  [BatteryState.FULL]: 'full',
  [BatteryState.NOT_CHARGING]: 'notCharging',
};

export const deviceInfo: DeviceInfo = {
  async getPowerState() {
    const { batteryLevel, batteryState, lowPowerMode } = await getPowerStateAsync();
    return {
      batteryLevel: batteryLevel < 0 ? undefined : batteryLevel,
      batteryState: batteryStates[batteryState],
      lowPowerMode,
    };
  },
  getBrightness: getBrightnessAsync,
  getUsedMemory: async () => undefined,
  getAppVersion: () => nativeApplicationVersion ?? '',
  getBuildNumber: () => nativeBuildVersion ?? '',
  getModel: () => modelName ?? '',
  getDeviceName: async () => deviceName ?? undefined,
  apiLevel: platformApiLevel ?? 0,
};
