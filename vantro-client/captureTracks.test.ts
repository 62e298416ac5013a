/*
 * Checks the two records that a capture leaves behind: the times in the shared `connectionTimes`
 * and the event for analytics. Capturing and sending are both replaced by spies, so no device is
 * opened.
 */
import { VantroTrackError } from './VantroTrackError';
import { createLocalTracks } from './captureTracks';
import { RTCService } from './modules/RTC/RTCService';
import { Statistics } from './modules/statistics/Statistics';
import { connectionTimes } from './modules/util/connectionTimes';

const capture = jest.spyOn(RTCService, 'obtainAudioAndVideoPermissions');
const send = jest.spyOn(Statistics, 'sendAnalytics').mockImplementation();

// Has to stay the first test here, because the module remembers for its whole life that a capture
// was begun.
test('a first capture that fails is still the first', async () => {
  capture.mockRejectedValueOnce(new VantroTrackError('gum.timeout'));
  await expect(createLocalTracks({ devices: ['audio'] })).rejects.toThrow('Timeout');
  const first = connectionTimes['firstObtainPermissions.end'];
  expect(first).toBeGreaterThanOrEqual(connectionTimes['firstObtainPermissions.start']!);

  capture.mockResolvedValueOnce([]);
  await createLocalTracks({ devices: ['audio'] });
  // The second capture moves only the general time; the first one's end stays, although that
  // capture failed.
  expect(connectionTimes['firstObtainPermissions.end']).toBe(first);
  expect(connectionTimes['obtainPermissions.end']).toBeGreaterThan(first!);
});

const requested = (audio: boolean, video: boolean, screen = false) => ({
  audio_requested: audio,
  video_requested: video,
  screen_sharing_requested: screen,
});
/**
 * The device list given here comes back in the event as 'audio.video', joined from `gum.devices`.
 */
const missing = new VantroTrackError({ name: 'NotFoundError' }, {}, ['audio', 'video']);

// `resolution: 720` is passed in each case but expected only where video was requested. A
// cancelled screen sharing is a warning that tells its reason and nothing of the request.
test.each([
  [['audio'], undefined, 'success', requested(true, false)],
  [['video'], undefined, 'success', { ...requested(false, true), resolution: 720 }],
  [
    ['audio', 'video'],
    missing,
    'error',
    {
      ...requested(true, true),
      resolution: 720,
      reason: 'device not found',
      devices: 'audio.video',
    },
  ],
  [
    ['desktop'],
    new VantroTrackError('gum.screensharing_user_canceled'),
    'warning',
    { reason: 'extension install user canceled' },
  ],
])('a capture of %p is told to analytics', async (devices, error, action, attributes) => {
  if (error) capture.mockRejectedValueOnce(error);
  else capture.mockResolvedValueOnce([]);
  // The failure is thrown on to the caller after it was reported, so it is swallowed here.
  await createLocalTracks({ devices, resolution: 720 }).catch(() => undefined);
  expect(send).toHaveBeenLastCalledWith(expect.objectContaining({ action, attributes }));
});
