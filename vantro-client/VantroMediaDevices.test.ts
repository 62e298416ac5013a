/*
 * Checks how VantroMediaDevices follows permissions and device changes, reached through VantroMeet
 * as an application would reach it. load() puts a fake navigator in place, imports the library
 * afresh and gathers the first detail of each media device event in one list. The tests then
 * change a permission or dispatch devicechange and read that list.
 */
import { VantroMediaDevicesEvents } from './events';

type Status = { state: string; onchange?: () => void };

/** The library as it loads anew, in an engine with these permissions. */
async function load(permissions?: Record<string, Status>) {
  const devices = Object.assign(new EventTarget(), {
    enumerateDevices: jest.fn(async () => ['camera']),
  });
  const query = async ({ name }: { name: string }) => permissions![name];
  Object.defineProperty(globalThis, 'navigator', {
    configurable: true,
    value: { mediaDevices: devices, permissions: permissions && { query } },
  });
  // The device object is a module-level singleton; without the reset the second test would find it
  // already initialised, with the first one's permissions.
  jest.resetModules();
  const { VantroMeet } = await import('./VantroMeet');
  VantroMeet.setLogLevel('error');
  const { mediaDevices } = VantroMeet;
  const events: unknown[] = [];
  for (const event of Object.values(VantroMediaDevicesEvents)) {
    mediaDevices.addEventListener(event, detail => events.push(detail));
  }
  // The second call must add no listeners, or device changes would be reported twice.
  VantroMeet.init();
  VantroMeet.init();
  await new Promise(setImmediate);
  return { devices, events, mediaDevices };
}

test('permissions are followed, and devices are looked at when they may be seen', async () => {
  const microphone: Status = { state: 'prompt' };
  const { devices, events, mediaDevices } = await load({ camera: { state: 'denied' }, microphone });
  const isGranted = (mediaType?: string) => mediaDevices.isDevicePermissionGranted(mediaType);
  expect(events.at(-1)).toEqual({ audio: false, video: false });
  expect(devices.enumerateDevices).not.toHaveBeenCalled();

  microphone.state = 'granted';
  microphone.onchange!();
  microphone.onchange!();
  // Two events come from loading, {video: false} and then both false; the third is the grant. The
  // repeated onchange changes nothing and adds none.
  expect(events).toHaveLength(3);
  expect(devices.enumerateDevices).toHaveBeenCalledTimes(1);
  expect(await Promise.all([isGranted('audio'), isGranted('video'), isGranted()])).toEqual([
    true,
    false,
    false,
  ]);

  devices.dispatchEvent(new Event('devicechange'));
  await new Promise(setImmediate);
  expect(events.at(-1)).toEqual(['camera']);
});

test('an engine that can’t be asked has granted nothing', async () => {
  const { events, mediaDevices } = await load();
  expect(events).toEqual([]);
  expect(await mediaDevices.isDevicePermissionGranted('audio')).toBe(false);
});
