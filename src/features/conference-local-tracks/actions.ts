/*
 * Plain actions that tell the store about local tracks: the end of a meeting, changes the engine
 * reports on a track, and device types that failed to open. The engine's own payload types are
 * reused, so its events can be dispatched as they come.
 */
import { createAction } from '@reduxjs/toolkit';
import type { LocalTrackDeviceType, LocalTrackEvents } from '../../shared/rtk';

const prefix = 'conference-local-tracks';

/** The meeting is left: every device is given back. */
export const deinitLocalTracks = createAction(`${prefix}/deinitLocalTracks`);

export const localTrackMuteChanged = createAction<LocalTrackEvents['localTrack.muteChanged']>(
  `${prefix}/localTrackMuteChanged`,
);

export const localTrackVideoTypeChanged = createAction<
  LocalTrackEvents['localTrack.videoTypeChanged']
>(`${prefix}/localTrackVideoTypeChanged`);

export const localTrackNoDataFromSource = createAction<
  LocalTrackEvents['localTrack.noDataFromSource']
>(`${prefix}/localTrackNoDataFromSource`);

export const localTracksCreationFailed = createAction<{ deviceTypes: LocalTrackDeviceType[] }>(
  `${prefix}/localTracksCreationFailed`,
);
