/*
 * Runs DevicePowerProvider with its real readers on a played phone and checks both the sample and
 * the reports. Each row changes parts of the phone, then names the expected sample and the codes
 * of the logged errors, in that order.
 */
import { SentryLogger } from '../reporting';
import { DevicePowerProvider } from './DevicePowerProvider';

const deviceInfo = {
  getPowerState: async (): Promise<object> => ({
    batteryLevel: 0.5,
    batteryState: 'charging',
    lowPowerMode: false,
  }),
  getUsedMemory: async () => 250_000_000,
};
const hostModules = {
  BrightnessInfoModule: { getBrightness: async () => 0.996, getMode: async () => 2 },
  ThermalStateModule: { getThermalState: async () => 'serious' },
  ScreenStateModule: { getIsInteractive: async () => true },
};
const phone = { deviceInfo, hostModules };
const playPhone = (changes: object) => Object.assign(phone, changes);

// Getters look the phone up at each access, so the readers see what playPhone has put there for
// the current row.
jest.mock('../platform', () => ({
  get deviceInfo() {
    return phone.deviceInfo;
  },
  get hostModules() {
    return phone.hostModules;
  },
}));
/**
 * Collects the reports instead of sending them.
 */
const logError = jest.spyOn(SentryLogger, 'logError').mockReturnValue(undefined);

const fails = async () => {
  throw new Error('not now');
};
const battery = { batteryLevel: 50, batteryState: 'charging', lowPowerMode: false };
/**
 * The level 0.996 is 99.6 percent, rounded to 100, and mode 2 reads as manual.
 */
const brightness = { brightness: 100, brightnessMode: 'manual' };
const rest = { thermalState: 'serious', usedMemory: 250_000_000, screenOn: true };

// A missing brightness or screen module gives no report, a missing thermal module does. In the
// last row 0.004 rounds to 0, which still counts as a reading, while mode 0 leaves brightnessMode
// out.
test.each([
  ['reads everything', {}, { ...battery, ...brightness, ...rest }, []],
  [
    'keeps the rest when the battery fails',
    { deviceInfo: { ...deviceInfo, getPowerState: fails } },
    { ...brightness, ...rest },
    ['GET_BATTERY_INFO_ERROR'],
  ],
  [
    'tells of an unknown battery state',
    { deviceInfo: { ...deviceInfo, getPowerState: async () => ({}) } },
    { batteryState: 'unknown', ...brightness, ...rest },
    [],
  ],
  [
    'misses only the thermal module',
    { hostModules: {} },
    { ...battery, ...rest, thermalState: 'unknown', screenOn: undefined },
    ['GET_THERMAL_STATE_ERROR'],
  ],
  [
    'names no brightness mode when the phone has none',
    {
      hostModules: {
        ...hostModules,
        BrightnessInfoModule: { getBrightness: async () => 0.004, getMode: async () => 0 },
      },
    },
    { ...battery, brightness: 0, ...rest },
    [],
  ],
])('%s', async (_name, changes, sample, reports) => {
  // All rows share one phone, so the defaults go back in before the row's own changes.
  playPhone({ deviceInfo, hostModules, ...changes });
  logError.mockClear();
  expect(await new DevicePowerProvider().read()).toEqual(sample);
  expect(logError.mock.calls.map(([error]) => (error as Error).message)).toEqual(reports);
});
