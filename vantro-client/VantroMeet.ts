/*
 * Gathers the library's public face in one object: classes, constants, event and error names, and
 * functions from the modules behind it. init() has a sequence of its own and spreads a single
 * options object over logging, devices, settings, statistics and RTC. The three sipVideoGW groups
 * are merged by spreading, so a name found in two of them would take the later value. The version
 * falls back to eight zeros when the global build id is absent or empty.
 */
import { VantroConnection } from './VantroConnection';
import { VantroMediaDevices } from './VantroMediaDevices';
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
import { RTCStats } from './modules/RTCStats/RTCStats';
import { RTCStatsEvents } from './modules/RTCStats/RTCStatsEvents';
import { NetworkInfo } from './modules/connectivity/NetworkInfo';
import { TrackVADEmitter } from './modules/detection/TrackVADEmitter';
import { RecordingConstants } from './modules/recording/recordingConstants';
import { Settings } from './modules/settings/Settings';
import type { KeyValueStorage } from './modules/settings/vantroLocalStorage';
import { Statistics } from './modules/statistics/Statistics';
import type { StatisticsSettings } from './modules/statistics/Statistics';
import { browser } from './modules/util/EngineCapabilities';
import {
  addGlobalTransport,
  levels,
  removeGlobalTransport,
  setGlobalOptions,
  setLogLevel,
  setLogLevelById,
} from './modules/util/logger';
import {
  VideoSIPGWErrorConstants,
  VideoSIPGWStateConstants,
  VideoSIPGWStatusConstants,
} from './modules/videosipgw/VideoSIPGWConstants';

/**
 * One object serves several modules: it is passed whole to Statistics and RTCService, while
 * Settings gets just the storage.
 */
export interface InitOptions extends CaptureOptions, StatisticsSettings {
  analytics?: { rtcstatsStoreLogs?: boolean; rtcstatsLogFlushSizeBytes?: number };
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
    recording: RecordingConstants,
    sipVideoGW: {
      ...VideoSIPGWStatusConstants,
      ...VideoSIPGWStateConstants,
      ...VideoSIPGWErrorConstants,
    },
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
    rtcstats: RTCStatsEvents,
  },
  errors: {
    conference: VantroConferenceErrors,
    connection: VantroConnectionErrors,
    track: VantroTrackErrors,
  },
  errorTypes: { VantroTrackError },
  logLevels: levels,
  mediaDevices: VantroMediaDevices,
  analytics: Statistics.analytics,

  init(options: InitOptions = {}): void {
    const { rtcstatsStoreLogs, rtcstatsLogFlushSizeBytes } = options.analytics ?? {};
    // Added first, so that log lines written by the steps below can already reach the collector.
    if (rtcstatsStoreLogs) {
      addGlobalTransport(RTCStats.getDefaultLogCollector(rtcstatsLogFlushSizeBytes));
    }
    // Its RTCService listeners are in place before RTCService.init() runs, so that nothing emitted
    // during that start is missed.
    VantroMediaDevices.init();
    Settings.init(options.externalStorage);
    Statistics.init(options);
    // Strictly true is needed to keep analytics: left out, or given as the string 'true', the
    // option still leads to dispose(). This comes after Statistics.init(), which has been given
    // the same options.
    if (options.enableAnalyticsLogging !== true) Statistics.analytics.dispose();
    return RTCService.init(options);
  },

  // Arrow functions keep RTCService as `this`, which a bare reference to the method would lose
  // when called on this object.
  isDesktopSharingEnabled: () => RTCService.isDesktopSharingEnabled(),
  isWebRtcSupported: () => RTCService.isWebRtcSupported(),
  rtcstats: {
    isTraceAvailable: () => RTCStats.isTraceAvailable(),
    sendIdentityEntry: (identity: Record<string, unknown>) => RTCStats.sendIdentity(identity),
    // Callers give a type and data; the argument between them is filled in as null.
    sendStatsEntry: (type: string, data: unknown) => RTCStats.sendStatsEntry(type, null, data),
    on: (event: string, listener: (...details: unknown[]) => void) =>
      RTCStats.events.on(event, listener),
  },
  setLogLevel,
  setLogLevelById,
  addGlobalLogTransport: addGlobalTransport,
  removeGlobalLogTransport: removeGlobalTransport,
  setGlobalLogOptions: setGlobalOptions,
  createLocalTracks,
  createLocalTracksFromMetadata: RTCService.createLocalTracks,
  createLocalTracksFromMediaStreams,
  createTrackVADEmitter: TrackVADEmitter.create,
  isMultipleAudioInputSupported: () => VantroMediaDevices.isMultipleAudioInputSupported(),
  // A fixed answer, whatever options init() was given.
  isCollectingLocalStats: () => false,
  joinConference,
  // Picks out isOnline, so other fields of the argument go no further; a call without an argument
  // throws.
  setNetworkInfo: ({ isOnline }: { isOnline: boolean }) =>
    NetworkInfo.updateNetworkInfo({ isOnline }),
  util: { browser },
};
