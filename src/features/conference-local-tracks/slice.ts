/*
 * Holds the state of the user's own tracks: which are open, what the user wants of microphone and
 * camera, why the camera is forced off, and what is still running. A request's id is entered under
 * its devices when the request starts and taken out when it settles; mute and unmute also record a
 * wish at the start. Tracks from a finished creation are stored only if their request id is still
 * entered. Leaving the meeting empties those entries, so results that arrive later find no entry
 * and are dropped.
 */
import { createSlice, isAnyOf } from '@reduxjs/toolkit';
import type { LocalTrackDeviceType, MeldoRtkLocalTrack } from '../../shared/rtk';
import {
  deinitLocalTracks,
  localTrackMuteChanged,
  localTrackNoDataFromSource,
  localTracksCreationFailed,
  localTrackVideoTypeChanged,
} from './actions';
import {
  createLocalTracks,
  disposeLocalTrack,
  muteLocalTrack,
  startScreenSharing,
  stopScreenSharing,
  switchCamera,
  unmuteLocalTrack,
} from './asyncActions';
import { getLocalTrackDeviceType } from './mediaState';
import type {
  ForcedVideoMuteReason,
  MediaMuteSource,
  MutableMediaType,
  MuteState,
} from './mediaState';

interface LocalTracksState {
  localTracks: MeldoRtkLocalTrack[];
  /** The user's own choice. The device keeps it until the next meeting. */
  preferredMediaState: Record<MutableMediaType, MuteState>;
  /** Stands in for the choice, for one special join. */
  overriddenPreferredMediaState: Record<MutableMediaType, MuteState | null>;
  /**
   * Each reason has a flag of its own. If audio-only and the background both hold, coming back to
   * the foreground clears `background` and leaves `audioOnly` true.
   */
  forcedVideoMuteReasons: Record<ForcedVideoMuteReason, boolean>;
  /** The last attempt to open the device failed. */
  failedDeviceTypes: Record<LocalTrackDeviceType, boolean>;
  /**
   * Where the camera will face once the running switch succeeds; null when no switch runs.
   */
  pendingCameraFacingMode: MeldoRtkLocalTrack['facingMode'];
  /** The request ids of what runs on each device. */
  pendingMediaOperations: Record<LocalTrackDeviceType, string[]>;
  /** The meeting was left, and nobody has opened a device since. */
  areReleased: boolean;
}

/**
 * The initial state and `deinitLocalTracks` share these two objects. Immer gives reducers drafts,
 * so `begin` pushes to a copy and these arrays stay empty.
 */
const nothingFailed = { audio: false, video: false, desktop: false };
const nothingPending = { audio: [], video: [], desktop: [] };

export const conferenceLocalTracksSliceInitialState: LocalTracksState = {
  localTracks: [],
  preferredMediaState: { audio: 'unmuted', video: 'unmuted' },
  overriddenPreferredMediaState: { audio: null, video: null },
  forcedVideoMuteReasons: {
    audioOnly: false,
    background: false,
    onTheGo: false,
    qrScanner: false,
  },
  failedDeviceTypes: nothingFailed,
  pendingCameraFacingMode: null,
  pendingMediaOperations: nothingPending,
  areReleased: false,
};

export const conferenceLocalTracksSlice = createSlice({
  name: 'conference-local-tracks',
  initialState: conferenceLocalTracksSliceInitialState,
  reducers: {},
  // The matchers used here are constants declared further down, so this callback must not run
  // while the module loads. `createSlice` calls it when the reducer is first needed. The builder
  // also demands that cases come before matchers.
  extraReducers: builder =>
    builder
      .addCase(createLocalTracks.pending, (state, { meta: { arg, requestId } }) => {
        begin(state, arg.deviceTypes, requestId);
        // A missing `reasonIsUser` counts as true. Only an explicit false leaves `areReleased` as
        // it was.
        if (arg.reasonIsUser ?? true) state.areReleased = false;
      })
      .addCase(createLocalTracks.fulfilled, (state, { payload, meta: { arg, requestId } }) => {
        // What was opened for a meeting that is over is released already.
        if (end(state, arg.deviceTypes, requestId)) payload.forEach(track => keep(state, track));
      })
      .addCase(createLocalTracks.rejected, (state, { meta: { arg, requestId } }) => {
        // This closes the request and no more; the failure flags come from
        // `localTracksCreationFailed`.
        end(state, arg.deviceTypes, requestId);
      })
      .addCase(localTracksCreationFailed, (state, { payload: { deviceTypes } }) => {
        // The flag stays until `keep` stores a track of that type or the meeting is left.
        for (const deviceType of deviceTypes) state.failedDeviceTypes[deviceType] = true;
      })
      .addCase(disposeLocalTrack.fulfilled, (state, { meta: { arg } }) => {
        state.localTracks = state.localTracks.filter(({ trackId }) => trackId !== arg.trackId);
      })
      .addCase(muteLocalTrack.pending, (state, { meta: { arg, requestId } }) => {
        // Recorded at the start, so the wish stands even if the operation fails afterwards.
        recordWish(state, arg, 'muted');
        begin(state, [arg.mediaType], requestId);
      })
      .addCase(unmuteLocalTrack.pending, (state, { meta: { arg, requestId } }) => {
        recordWish(state, arg, 'unmuted');
        begin(state, [arg.mediaType], requestId);
      })
      .addCase(switchCamera.pending, state => {
        // Without an open camera that has a facing mode there is nothing to turn, and no pending
        // mode is set. Otherwise 'user' gives 'environment', and whatever else gives 'user'.
        const facingMode = state.localTracks.find(isCamera)?.facingMode;
        if (facingMode) {
          state.pendingCameraFacingMode = facingMode === 'user' ? 'environment' : 'user';
        }
      })
      .addCase(switchCamera.fulfilled, (state, { payload }) => {
        state.pendingCameraFacingMode = null;
        if (payload) update(state, payload);
      })
      .addCase(switchCamera.rejected, state => {
        state.pendingCameraFacingMode = null;
      })
      .addCase(localTrackMuteChanged, (state, { payload }) => update(state, payload))
      .addCase(localTrackVideoTypeChanged, (state, { payload }) => update(state, payload))
      .addCase(localTrackNoDataFromSource, (state, { payload: { trackId } }) =>
        update(state, { trackId, isReceivingData: false }),
      )
      .addCase(deinitLocalTracks, state => {
        // The preferred states and the forced reasons stay, as they outlive the meeting. With the
        // pending lists empty, `end` gives false for a creation that is still running, and its
        // tracks are not stored.
        state.localTracks = [];
        state.failedDeviceTypes = nothingFailed;
        state.pendingMediaOperations = nothingPending;
        state.areReleased = true;
      })
      .addMatcher(isMuteSettled, (state, { meta: { arg, requestId } }) => {
        end(state, [arg.mediaType], requestId);
      })
      .addMatcher(isScreenSharePending, (state, { meta: { requestId } }) =>
        begin(state, ['desktop'], requestId),
      )
      .addMatcher(isScreenShareSettled, (state, { meta: { requestId } }) => {
        end(state, ['desktop'], requestId);
      }),
});

/**
 * `settled` matches both fulfilled and rejected, so a failed operation leaves no id behind.
 */
const isMuteSettled = isAnyOf(muteLocalTrack.settled, unmuteLocalTrack.settled);
const isScreenSharePending = isAnyOf(startScreenSharing.pending, stopScreenSharing.pending);
const isScreenShareSettled = isAnyOf(startScreenSharing.settled, stopScreenSharing.settled);

const isCamera = (track: MeldoRtkLocalTrack) => getLocalTrackDeviceType(track) === 'video';

/**
 * Sources without an entry, such as 'user', count as a choice in `recordWish`. Note that
 * 'appState' is kept under the name 'background'.
 */
const forcedReasons: Partial<Record<MediaMuteSource, ForcedVideoMuteReason>> = {
  audioOnly: 'audioOnly',
  appState: 'background',
  onTheGo: 'onTheGo',
  qrScanner: 'qrScanner',
};

/**
 * Sorts a wish by its source. 'appState' with 'muted' sets `background` to true and leaves the
 * user's choice for the camera alone, whereas 'user' with 'muted' changes that choice.
 */
function recordWish(
  state: LocalTracksState,
  { mediaType, source }: { mediaType: MutableMediaType; source: MediaMuteSource },
  wish: MuteState,
): void {
  const forcedReason = forcedReasons[source];
  if (forcedReason) {
    state.forcedVideoMuteReasons[forcedReason] = wish === 'muted';
  } else if (source === 'joinWithoutMedia') {
    state.overriddenPreferredMediaState[mediaType] = wish;
  } else {
    state.preferredMediaState[mediaType] = wish;
    // A new choice ends the override, which would otherwise go on standing in for it.
    state.overriddenPreferredMediaState[mediaType] = null;
  }
}

function begin(
  { pendingMediaOperations }: LocalTracksState,
  deviceTypes: readonly LocalTrackDeviceType[],
  requestId: string,
): void {
  for (const deviceType of deviceTypes) pendingMediaOperations[deviceType].push(requestId);
}

/** Gives whether the operation still ran, as far as we know. */
function end(
  { pendingMediaOperations }: LocalTracksState,
  deviceTypes: readonly LocalTrackDeviceType[],
  requestId: string,
): boolean {
  // One device type that still has the id is enough for true.
  let ran = false;
  for (const deviceType of deviceTypes) {
    const requestIds = pendingMediaOperations[deviceType];
    if (!requestIds.includes(requestId)) continue;
    ran = true;
    pendingMediaOperations[deviceType] = requestIds.filter(id => id !== requestId);
  }
  return ran;
}

/**
 * A track with a known id takes the old one's place, so no id is listed twice.
 */
function keep(state: LocalTracksState, created: MeldoRtkLocalTrack): void {
  const index = state.localTracks.findIndex(({ trackId }) => trackId === created.trackId);
  if (index < 0) state.localTracks.push(created);
  else state.localTracks[index] = created;
  state.failedDeviceTypes[getLocalTrackDeviceType(created)] = false;
}

function update(
  state: LocalTracksState,
  changes: Pick<MeldoRtkLocalTrack, 'trackId'> & Partial<MeldoRtkLocalTrack>,
): void {
  // News of a track that is already gone changes nothing. For a known one, only the given fields
  // are overwritten.
  const track = state.localTracks.find(({ trackId }) => trackId === changes.trackId);
  if (track) Object.assign(track, changes);
}
