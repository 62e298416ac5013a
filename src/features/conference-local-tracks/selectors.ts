/*
 * Derives from the conferenceLocalTracks state which tracks exist, whether they are muted, what is
 * preferred and which operations are pending. Questions about tracks go through findTrack, which
 * tells a shared screen from the camera although both are video. The thunks ask again after
 * waiting, as the answers may have changed meanwhile.
 */
import { createSelector } from '@reduxjs/toolkit';
import type { LocalTrackDeviceType } from '../../shared/rtk';
import type { RootState } from '../../shared/store';
import { getLocalTrackDeviceType } from './mediaState';

const localTracksSelector = (state: RootState) => state.conferenceLocalTracks.localTracks;

const findTrack = (state: RootState, deviceType: LocalTrackDeviceType) =>
  localTracksSelector(state).find(track => getLocalTrackDeviceType(track) === deviceType);

export const audioTrackSelector = (state: RootState) => findTrack(state, 'audio');

export const cameraTrackSelector = (state: RootState) => findTrack(state, 'video');

export const screenShareTrackSelector = (state: RootState) => findTrack(state, 'desktop');

/**
 * No track counts as muted, so a device that isn't open reads the same as one turned off.
 */
export const audioIsMutedSelector = (state: RootState) => audioTrackSelector(state)?.muted ?? true;

export const cameraIsMutedSelector = (state: RootState) =>
  cameraTrackSelector(state)?.muted ?? true;

export const cameraIsActiveSelector = (state: RootState) => !cameraIsMutedSelector(state);

export const hasScreenShareTrackSelector = (state: RootState) =>
  screenShareTrackSelector(state) !== undefined;

export const allLocalTracksAreOffSelector = (state: RootState) =>
  audioIsMutedSelector(state) &&
  cameraIsMutedSelector(state) &&
  !hasScreenShareTrackSelector(state);

/**
 * An override wins for its own device alone: with both preferred as unmuted and video overridden
 * as muted, the result is audio unmuted, video muted. The result is a new object, so it is
 * memoized to stay the same reference while its inputs do.
 */
export const preferredMediaStateSelector = createSelector(
  [
    (state: RootState) => state.conferenceLocalTracks.preferredMediaState,
    (state: RootState) => state.conferenceLocalTracks.overriddenPreferredMediaState,
  ],
  (preferred, overridden) => ({
    audio: overridden.audio ?? preferred.audio,
    video: overridden.video ?? preferred.video,
  }),
);

export const preferredAudioStateSelector = (state: RootState) =>
  preferredMediaStateSelector(state).audio;

export const preferredVideoStateSelector = (state: RootState) =>
  preferredMediaStateSelector(state).video;

/**
 * Each reason has its own flag and one true flag is enough: ending audioOnly doesn't free the
 * camera while onTheGo is still true.
 */
export const videoIsForceMutedSelector = (state: RootState) =>
  Object.values(state.conferenceLocalTracks.forcedVideoMuteReasons).includes(true);

export const videoShouldBeMutedSelector = (state: RootState) =>
  videoIsForceMutedSelector(state) || preferredVideoStateSelector(state) === 'muted';

export const failedDeviceTypesSelector = (state: RootState) =>
  state.conferenceLocalTracks.failedDeviceTypes;

/**
 * A list of request ids and not a count, so operationIsWantedSelector can ask about one operation
 * while the pending selectors look at the length.
 */
const operationsSelector = (state: RootState, deviceType: LocalTrackDeviceType) =>
  state.conferenceLocalTracks.pendingMediaOperations[deviceType];

export const audioOperationIsPendingSelector = (state: RootState) =>
  operationsSelector(state, 'audio').length > 0;

export const cameraOperationIsPendingSelector = (state: RootState) =>
  operationsSelector(state, 'video').length > 0;

export const screenShareOperationIsPendingSelector = (state: RootState) =>
  operationsSelector(state, 'desktop').length > 0;

/** False once the meeting was left: what the operation was for is over. */
export const operationIsWantedSelector = (
  state: RootState,
  deviceType: LocalTrackDeviceType,
  requestId: string,
) => operationsSelector(state, deviceType).includes(requestId);

/** While the camera turns, where it will look. */
export const cameraFacingModeSelector = (state: RootState) =>
  state.conferenceLocalTracks.pendingCameraFacingMode ??
  cameraTrackSelector(state)?.facingMode ??
  'user';
