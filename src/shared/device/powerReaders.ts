/*
 * Reads battery, brightness, heat, memory and screen state from the platform's device info and the
 * host's optional modules. Every reader runs inside readOr, which turns a failure into a logged
 * code and a neutral value, so one failed reading can't spoil the others when they are awaited
 * together.
 */
import { deviceInfo, hostModules } from '../platform';
import { SentryLogger } from '../reporting';
import { platformIsIOS } from './devicePlatform';

/*
 * Each asks the device anew and never fails: what can't be read is reported and left out.
 */

export const getBatteryInfo = () =>
  readOr(undefined, 'GET_BATTERY_INFO_ERROR', async () => {
    const {
      batteryLevel,
      batteryState = 'unknown',
      lowPowerMode,
    } = await deviceInfo.getPowerState();
    return { batteryLevel: toPercent(batteryLevel), batteryState, lowPowerMode };
  });

export const getBrightnessInfo = () =>
  readOr(undefined, 'GET_BRIGHTNESS_INFO_ERROR', async () => {
    const screen = platformIsIOS() ? deviceInfo : hostModules.BrightnessInfoModule;
    // Missing modules or functions give undefined here, without a report. If either call rejects,
    // level and mode are both lost.
    const [level, mode] = await Promise.all([
      screen?.getBrightness?.(),
      hostModules.BrightnessInfoModule?.getMode?.(),
    ]);
    const brightness = toPercent(level);
    if (brightness === undefined) return undefined;
    // Mode 0 or no mode leaves the field out; a mode other than 1 or 2 becomes 'unknown'.
    return { brightness, ...(mode ? { brightnessMode: brightnessModes[mode] ?? 'unknown' } : {}) };
  });

export const getThermalState = () =>
  readOr('unknown', 'GET_THERMAL_STATE_ERROR', async () => {
    // Thrown for readOr to catch, so a missing module is reported and the state reads 'unknown'.
    if (!hostModules.ThermalStateModule) throw new Error('The host has no ThermalStateModule');
    return hostModules.ThermalStateModule.getThermalState();
  });

export const getUsedMemory = () =>
  readOr(undefined, 'GET_USED_MEMORY_ERROR', async () =>
    platformIsIOS() ? undefined : deviceInfo.getUsedMemory(),
  );

export const getScreenOn = () =>
  readOr(undefined, 'GET_SCREEN_ON_ERROR', async () =>
    hostModules.ScreenStateModule?.getIsInteractive?.(),
  );

const brightnessModes: Record<number, 'auto' | 'manual'> = { 1: 'auto', 2: 'manual' };

/**
 * Checks the type, not truthiness, so 0 stays 0 percent; 0.5 gives 50.
 */
const toPercent = (fraction: number | undefined) =>
  typeof fraction === 'number' ? Math.round(fraction * 100) : undefined;

async function readOr<Value, Neutral>(neutral: Neutral, code: string, read: () => Promise<Value>) {
  try {
    // The await matters: without it a rejected read would slip past this catch.
    return await read();
  } catch (error) {
    SentryLogger.logError(new Error(code), error);
    return neutral;
  }
}
