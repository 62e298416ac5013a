/*
 * Gets local tracks, either by opening devices or from streams that exist already. Opening goes
 * through `RTCService`, with the start and end written to the shared `connectionTimes` and the
 * outcome sent to analytics; a failure is recorded the same way and then thrown on. Streams of the
 * caller are checked first and handed over without times or analytics.
 */
import { VantroTrackError } from './VantroTrackError';
import { VantroTrackErrors } from './errors';
import { RTCService } from './modules/RTC/RTCService';
import type { CaptureOptions } from './modules/RTC/RTCService';
import type { LocalTrackDescription, VantroLocalTrack } from './modules/RTC/VantroLocalTrack';
import { createGetUserMediaEvent } from './modules/statistics/AnalyticsEvents';
import { Statistics } from './modules/statistics/Statistics';
import { connectionTimes } from './modules/util/connectionTimes';

/**
 * Lives as long as the module, so it covers all conferences of the page.
 */
let hasCaptured = false;

/** Opens the wanted devices ("audio", "video", "desktop") and takes down how that went. */
export async function createLocalTracks(options: CaptureOptions = {}): Promise<VantroLocalTrack[]> {
  // Read and set before the first `await`: a second call made while the first still waits for
  // permission doesn't count as first, nor does one after a failure.
  const isFirst = !hasCaptured;
  hasCaptured = true;
  const takeTime = (end: 'start' | 'end') => {
    const now = performance.now();
    connectionTimes[`obtainPermissions.${end}`] = now;
    // Written by one call only, so the join report can later take the length of the first capture
    // from it.
    if (isFirst) connectionTimes[`firstObtainPermissions.${end}`] = now;
  };

  takeTime('start');
  try {
    const tracks = await RTCService.obtainAudioAndVideoPermissions(options);
    takeTime('end');
    Statistics.sendAnalytics(createGetUserMediaEvent('success', describeRequest(options)));
    return tracks;
  } catch (error) {
    Statistics.sendAnalytics(describeFailure(error as VantroTrackError, options));
    takeTime('end');
    throw error;
  }
}

/**
 * `resolution` is left out altogether without video: spreading `false` adds no key.
 */
function describeRequest({ devices = [], resolution }: CaptureOptions) {
  const isVideoRequested = devices.includes('video');
  return {
    audio_requested: devices.includes('audio'),
    video_requested: isVideoRequested,
    screen_sharing_requested: devices.includes('desktop'),
    ...(isVideoRequested && { resolution }),
  };
}

/**
 * A cancelled prompt is the user's choice and is sent as a warning; other failures are errors that
 * repeat the request. The default case gives the error's `name` as its reason.
 */
function describeFailure({ name, gum }: VantroTrackError, options: CaptureOptions) {
  switch (name) {
    case VantroTrackErrors.SCREENSHARING_USER_CANCELED:
      return createGetUserMediaEvent('warning', { reason: 'extension install user canceled' });
    case VantroTrackErrors.NOT_FOUND:
      return createGetUserMediaEvent('error', {
        ...describeRequest(options),
        reason: 'device not found',
        devices: (gum?.devices ?? []).join('.'),
      });
    default:
      return createGetUserMediaEvent('error', { ...describeRequest(options), reason: name });
  }
}

type StreamDescription = Omit<LocalTrackDescription, 'track'> & { track?: MediaStreamTrack };

/** For streams that the caller holds already: each must carry exactly one track of its kind. */
export function createLocalTracksFromMediaStreams(items: StreamDescription[]): VantroLocalTrack[] {
  // The whole list is checked before a track is made, so one bad stream means that none is
  // created. Tracks of another kind in the same stream don't count.
  for (const item of items) {
    const tracks = item.stream.getTracks().filter(({ kind }) => kind === item.mediaType);
    if (!tracks.length) throw new VantroTrackError(VantroTrackErrors.TRACK_NO_STREAM_TRACKS_FOUND);
    if (tracks.length > 1) {
      throw new VantroTrackError(VantroTrackErrors.TRACK_TOO_MANY_TRACKS_IN_STREAM);
    }
    // Written into the caller's own object, which is what makes the cast below hold.
    item.track = tracks[0];
  }
  return RTCService.createLocalTracks(items as LocalTrackDescription[]);
}
