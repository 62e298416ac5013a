import {
  getBatteryInfo,
  getBrightnessInfo,
  getScreenOn,
  getThermalState,
  getUsedMemory,
} from './powerReaders';

/** Without the battery's or the screen's fields when those can't be read. */
export type DevicePowerSample = Awaited<ReturnType<DevicePowerProvider['read']>>;

export class DevicePowerProvider {
  async read() {
    const [battery, brightness, thermalState, usedMemory, screenOn] = await Promise.all([
      getBatteryInfo(),
      getBrightnessInfo(),
      getThermalState(),
      getUsedMemory(),
      getScreenOn(),
    ]);
    return { ...battery, ...brightness, thermalState, usedMemory, screenOn };
  }
}
