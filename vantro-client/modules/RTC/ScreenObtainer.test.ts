/*
 * Runs a ScreenObtainer against an engine made of stubs: spies answer what the browser object is
 * asked, and a fake getDisplayMedia resolves to one fixed stream. The tests go through
 * obtainStream, wrapped in a promise, and look at the request that reached the engine, at what was
 * done to the track and at the name of the error that came back. The setup before each test
 * restores the successful answer, so a test that wants a failure sets its own.
 */
import { browser } from '../util/EngineCapabilities';
import { ScreenObtainer } from './ScreenObtainer';
import type { ScreenCapture, ScreenCaptureOptions } from './ScreenObtainer';

const track = {
  contentHint: '',
  applyConstraints: jest.fn().mockResolvedValue(undefined),
  // A browser capture reports this id as its source; the phone doesn't ask the track and reports
  // the stream's id instead.
  getSettings: () => ({ deviceId: 'screen:1' }),
};
const stream = { id: 'stream', getVideoTracks: () => [track] };
const getDisplayMedia = jest.fn();

/** An engine that answers these questions with yes. */
function createObtainer(engine: Partial<Record<keyof typeof browser, boolean>>) {
  const questions = ['isElectron', 'isNativeMobileApp', 'isChromiumBased', 'isSafari'] as const;
  for (const question of questions) {
    jest.spyOn(browser, question).mockReturnValue(engine[question] ?? false);
  }
  jest.spyOn(browser, 'supportsGetDisplayMedia').mockReturnValue(true);
  jest.spyOn(browser, 'isEngineVersionGreaterThan').mockReturnValue(true);
  // Built last, because construction already asks the engine how to capture: stubs set after this
  // would come too late to change obtainStream.
  return new ScreenObtainer();
}

const capture = (obtainer: ScreenObtainer, options?: ScreenCaptureOptions) =>
  new Promise<ScreenCapture>((resolve, reject) => obtainer.obtainStream!(resolve, reject, options));

let warn: jest.SpyInstance;
beforeEach(() => {
  warn = jest.spyOn(console, 'warn').mockImplementation();
  jest.spyOn(console, 'info').mockImplementation();
  getDisplayMedia.mockReset().mockResolvedValue(stream);
  // The object holds mediaDevices alone, so the search for getDisplayMedia on the navigator itself
  // finds nothing. It must be configurable, as it is defined anew before each test.
  Object.defineProperty(globalThis, 'navigator', {
    configurable: true,
    value: { mediaDevices: { getDisplayMedia } },
  });
});
afterEach(() => jest.restoreAllMocks());

test('the phone captures the picture alone, and any failure counts as a refusal', async () => {
  const obtainer = createObtainer({ isNativeMobileApp: true });
  // A maximum of 5 isn't above the default of 5, hence the hint "detail" below.
  obtainer.init({ desktopSharingFrameRate: { max: 5 }, audioQuality: { stereo: false } });
  await expect(capture(obtainer)).resolves.toEqual({ stream, sourceId: 'stream' });
  expect(getDisplayMedia).toHaveBeenCalledWith({ video: true });
  expect(track.contentHint).toBe('detail');

  // In a browser code 9 means that capture isn't supported; on the phone the code isn't looked at.
  getDisplayMedia.mockRejectedValue({ code: 9 });
  await expect(capture(obtainer)).rejects.toMatchObject({
    name: 'gum.screensharing_user_canceled',
  });
});

test.each([
  [30, 'motion', { width: 1920, height: 1080, frameRate: { max: 30 } }],
  [5, 'detail', { width: 3840, height: 2160, frameRate: { max: 5 } }],
])('in a browser, at %i frames per second', async (max, contentHint, video) => {
  const obtainer = createObtainer({ isChromiumBased: true });
  obtainer.setDesktopSharingFrameRate(max);
  await expect(capture(obtainer)).resolves.toEqual({ stream, sourceId: 'screen:1' });
  expect(getDisplayMedia.mock.calls[0][0]).toMatchObject({ video, audio: true });
  expect(track.contentHint).toBe(contentHint);
  // The minimum isn't part of the request; it is set on the running track afterwards.
  const running = { frameRate: { min: 5, max } };
  expect(track.applyConstraints).toHaveBeenLastCalledWith(expect.objectContaining(running));
});

test.each([
  [{ code: 9 }, 'gdm.screen_sharing_not_supported'],
  [{ message: 'Permission denied by system' }, 'gum.permission_denied'],
  [{ message: 'NotReadableError' }, 'gum.screensharing_generic_error'],
  [{}, 'gum.screensharing_user_canceled'],
])('the browser fails with %j', async (failure, name) => {
  getDisplayMedia.mockRejectedValue(failure);
  await expect(capture(createObtainer({}))).rejects.toMatchObject({ name });
});

test('the desktop shell turns to its own picker once display capture proved unsupported', async () => {
  // Calling back without a source id stands for a picker that was closed with nothing chosen.
  const openDesktopPicker = jest.fn((_options, onPicked) => onPicked());
  Object.assign(globalThis, { VantroMeetScreenObtainer: { openDesktopPicker } });
  getDisplayMedia.mockRejectedValue({ code: 9 });
  const obtainer = createObtainer({ isElectron: true });
  // The first round falls back from getDisplayMedia to the picker, the second goes straight to the
  // picker: one call of the former, two of the latter.
  for (let attempt = 0; attempt < 2; attempt++) {
    await expect(capture(obtainer)).rejects.toMatchObject({
      name: 'gum.screensharing_user_canceled',
    });
  }
  expect(getDisplayMedia).toHaveBeenCalledTimes(1);
  expect(openDesktopPicker).toHaveBeenCalledTimes(2);
});

test('an engine without display capture says so', () => {
  // Called for its stubs; the obtainer under test is built after one of them has been changed.
  createObtainer({});
  jest.spyOn(browser, 'supportsGetDisplayMedia').mockReturnValue(false);
  const obtainer = new ScreenObtainer();
  obtainer.init();
  expect(obtainer.isSupported()).toBe(false);
  // Construction has already warned in other words, so the last call is the one to look at.
  expect(warn).toHaveBeenLastCalledWith(expect.anything(), 'Desktop sharing not supported');
});
