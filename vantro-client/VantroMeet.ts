import { VantroConnection } from './VantroConnection';
import { VantroTrackError } from './VantroTrackError';
import { createLocalTracks, createLocalTracksFromMediaStreams } from './captureTracks';
import { VantroConferenceErrors, VantroConnectionErrors, VantroTrackErrors } from './errors';
import {
  ConnectionQualityEvents,
  DetectionEvents,
  E2ePingEvents,
  VantroConferenceEvents,
  VantroConnectionEvents,
  VantroMediaDevicesEvents,
  VantroTrackEvents,
} from './events';
import { joinConference } from './joinConference';
import { TrackStreamingStatus, VantroTranscriptionStatus } from './mediaTypes';
import { RTCService } from './modules/RTC/RTCService';
import type { CaptureOptions } from './modules/RTC/RTCService';
import { NetworkInfo } from './modules/connectivity/NetworkInfo';
import { Settings } from './modules/settings/Settings';
import type { KeyValueStorage } from './modules/settings/vantroLocalStorage';
import { Statistics } from './modules/statistics/Statistics';
import { browser } from './modules/util/EngineCapabilities';
import {
  addGlobalTransport,
  levels,
  removeGlobalTransport,
  setGlobalOptions,
  setLogLevel,
  setLogLevelById,
} from './modules/util/logger';

export interface InitOptions extends CaptureOptions {
  externalStorage?: KeyValueStorage;
  enableAnalyticsLogging?: boolean;
  [option: string]: unknown;
}

/** The library's public object. The module itself comes in through `index.ts`. */
export const VantroMeet = {
  /** Of the bundle that the library is a part of. */
  version: (globalThis as { BUNDLE_BUILD_ID?: string }).BUNDLE_BUILD_ID || '00000000',
  VantroConnection,
  constants: {
    transcriptionStatus: VantroTranscriptionStatus,
    trackStreamingStatus: TrackStreamingStatus,
  },
  events: {
    conference: VantroConferenceEvents,
    connection: VantroConnectionEvents,
    detection: DetectionEvents,
    track: VantroTrackEvents,
    mediaDevices: VantroMediaDevicesEvents,
    connectionQuality: ConnectionQualityEvents,
    e2eping: E2ePingEvents,
  },
  errors: {
    conference: VantroConferenceErrors,
    connection: VantroConnectionErrors,
    track: VantroTrackErrors,
  },
  errorTypes: { VantroTrackError },
  logLevels: levels,
  analytics: Statistics.analytics,

  init(options: InitOptions = {}): void {
    Settings.init(options.externalStorage);
    if (options.enableAnalyticsLogging !== true) Statistics.analytics.dispose();
    return RTCService.init(options);
  },

  isDesktopSharingEnabled: () => RTCService.isDesktopSharingEnabled(),
  isWebRtcSupported: () => RTCService.isWebRtcSupported(),
  setLogLevel,
  setLogLevelById,
  addGlobalLogTransport: addGlobalTransport,
  removeGlobalLogTransport: removeGlobalTransport,
  setGlobalLogOptions: setGlobalOptions,
  createLocalTracks,
  createLocalTracksFromMetadata: RTCService.createLocalTracks,
  createLocalTracksFromMediaStreams,
  isCollectingLocalStats: () => false,
  joinConference,
  setNetworkInfo: ({ isOnline }: { isOnline: boolean }) =>
    NetworkInfo.updateNetworkInfo({ isOnline }),
  util: { browser },
};
