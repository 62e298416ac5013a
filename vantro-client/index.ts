/*
 * Gathers what an application needs of the library: events, errors, types and logger functions are
 * passed on, and the rest is wrapped in plain functions. The flag behind initLib is the only state
 * held here; the other functions go straight to VantroMeet or VantroConnection.
 */
import { VantroConnection } from './VantroConnection';
import type { ConnectionOptions } from './VantroConnection';
import { VantroMeet } from './VantroMeet';
import type { InitOptions } from './VantroMeet';
import type { VantroLocalTrack } from './modules/RTC/VantroLocalTrack';

export { VantroConferenceErrors, VantroConnectionErrors } from './errors';
export {
  ConnectionQualityEvents,
  VantroConferenceEvents,
  VantroConnectionEvents,
  VantroTrackEvents,
  XMPPEvents,
} from './events';
export { MediaType } from './mediaTypes';
export {
  addGlobalTransport,
  getLogger,
  removeGlobalTransport,
  setGlobalOptions,
  setLogLevel,
  setLogLevelById,
} from './modules/util/logger';
export { VantroMeet };
export type { VantroConference } from './VantroConference';
export type { VantroParticipant } from './VantroParticipant';
export type { VantroRemoteTrack } from './modules/RTC/VantroRemoteTrack';
/**
 * VantroConnection goes out as a type only, so callers make one through createConnection.
 */
export type { ConnectionOptions, InitOptions, VantroConnection, VantroLocalTrack };

let isInitialised = false;

/** Only the first call does anything, unless it failed. */
export function initLib(options: InitOptions): void {
  if (isInitialised) return;
  VantroMeet.init(options);
  // Not reached when init throws, which leaves the next call free to try again.
  isInitialised = true;
}

/**
 * Makes a new connection with each call; calling connect on it is left to the caller.
 */
export function createConnection(
  appId: string | undefined,
  token: string | null | undefined,
  options: ConnectionOptions,
): VantroConnection {
  return new VantroConnection(appId, token, options);
}

export function createLocalTracks(options: { devices: string[] }): Promise<VantroLocalTrack[]> {
  return VantroMeet.createLocalTracks(options);
}

export function setNetworkInfo(isOnline: boolean): void {
  VantroMeet.setNetworkInfo({ isOnline });
}
