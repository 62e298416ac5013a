import { MeldoRtk } from '../../shared/rtk';
import type { LocalTrackDeviceType, MeldoRtkLocalTrack } from '../../shared/rtk';
import { createAsyncThunk } from '../../shared/store';
import type { RootState } from '../../shared/store';
import { localTracksCreationFailed } from './actions';
import type { MediaMuteSource, MutableMediaType } from './mediaState';
import {
  cameraTrackSelector,
  failedDeviceTypesSelector,
  hasScreenShareTrackSelector,
  operationIsWantedSelector,
  preferredAudioStateSelector,
  screenShareOperationIsPendingSelector,
  screenShareTrackSelector,
  videoShouldBeMutedSelector,
} from './selectors';

interface CreateLocalTracksArgs {
  deviceTypes: readonly LocalTrackDeviceType[];
  /** A device that failed is tried again only for the user. */
  reasonIsUser?: boolean;
}

interface MuteArgs {
  mediaType: MutableMediaType;
  source: MediaMuteSource;
}

/** Opens the devices one by one. One that can't be opened doesn't keep the others from it. */
export const createLocalTracks = createAsyncThunk(
  'conference-local-tracks/createLocalTracks',
  async (
    { deviceTypes, reasonIsUser = true }: CreateLocalTracksArgs,
    { dispatch, getState, requestId, extra },
  ): Promise<MeldoRtkLocalTrack[]> => {
    const rtk = extra.getDependency(MeldoRtk);
    const created: MeldoRtkLocalTrack[] = [];
    const failed: LocalTrackDeviceType[] = [];
    // The state learns of a track only at the end, and must not show a live microphone as muted then.
    const muteChanges = new Map<string, boolean>();
    const stopListening = rtk.addLocalTrackEventListener(
      'localTrack.muteChanged',
      ({ trackId, muted }) => muteChanges.set(trackId, muted),
    );
    for (const deviceType of deviceTypes) {
      // Asked before each device: the person may have thought for minutes about the one before it.
      const state = getState();
      if (!operationIsWantedSelector(state, deviceType, requestId)) break;
      if (!mayBeOpened(state, deviceType, reasonIsUser)) continue;
      const mutedDeviceTypes: LocalTrackDeviceType[] =
        preferredAudioStateSelector(state) === 'muted' ? ['audio'] : [];
      try {
        const options = { deviceTypes: [deviceType], mutedDeviceTypes };
        created.push(...(await rtk.createLocalTracks(options)));
      } catch {
        failed.push(deviceType);
      }
    }
    stopListening();
    if (failed.length) dispatch(localTracksCreationFailed({ deviceTypes: failed }));
    return created.map(track => ({
      ...track,
      muted: muteChanges.get(track.trackId) ?? track.muted,
    }));
  },
);

function mayBeOpened(state: RootState, deviceType: LocalTrackDeviceType, reasonIsUser: boolean) {
  if (deviceType === 'desktop') return true;
  if (deviceType === 'video' && videoShouldBeMutedSelector(state)) return false;
  return reasonIsUser || !failedDeviceTypesSelector(state)[deviceType];
}

/** Microphone and camera, for a meeting that begins. */
export const initLocalTracks = () =>
  createLocalTracks({ deviceTypes: ['audio', 'video'], reasonIsUser: true });

export const disposeLocalTrack = createAsyncThunk(
  'conference-local-tracks/disposeLocalTrack',
  ({ trackId }: { trackId: string }, { extra }) =>
    extra.getDependency(MeldoRtk).disposeTrack(trackId),
);

export const muteLocalTrack = createAsyncThunk(
  'conference-local-tracks/muteLocalTrack',
  async ({ mediaType }: MuteArgs, { extra }) => {
    await extra.getDependency(MeldoRtk).muteTrack(mediaType);
  },
);

/** Ends one source's wish; the camera comes on only if nothing else keeps it off. */
export const unmuteLocalTrack = createAsyncThunk(
  'conference-local-tracks/unmuteLocalTrack',
  async (
    { mediaType, source }: MuteArgs,
    { dispatch, getState, requestId, extra },
  ): Promise<{ success: boolean }> => {
    const isCamera = mediaType === 'video';
    if (isCamera && videoShouldBeMutedSelector(getState())) return { success: true };
    if (await extra.getDependency(MeldoRtk).unmuteTrack(mediaType)) return { success: true };
    // Beside a shared screen there is no camera; it comes back afterwards.
    if (isCamera && hasScreenShareTrackSelector(getState())) return { success: true };

    const reasonIsUser = source === 'user';
    const state = getState();
    // After the meeting no mode opens a device again, as when the app comes back to the front.
    const isInMeeting = reasonIsUser || !state.conferenceLocalTracks.areReleased;
    if (!isInMeeting || !operationIsWantedSelector(state, mediaType, requestId)) {
      return { success: false };
    }
    const created = await dispatch(
      createLocalTracks({ deviceTypes: [mediaType], reasonIsUser }),
    ).unwrap();
    return { success: created.some(track => track.mediaType === mediaType) };
  },
);

/** The shared screen takes the camera's place as soon as it is there. */
export const startScreenSharing = createAsyncThunk(
  'conference-local-tracks/startScreenSharing',
  async (_arg: void, { dispatch, getState }) => {
    if (hasScreenShareTrackSelector(getState())) return;
    await dispatch(createLocalTracks({ deviceTypes: ['desktop'] }));
    const camera = cameraTrackSelector(getState());
    if (camera && hasScreenShareTrackSelector(getState())) {
      await dispatch(disposeLocalTrack(camera));
    }
  },
  { condition: (_arg, { getState }) => !screenShareOperationIsPendingSelector(getState()) },
);

export const stopScreenSharing = createAsyncThunk(
  'conference-local-tracks/stopScreenSharing',
  async (_arg: void, { dispatch, getState, requestId }) => {
    const screenShare = screenShareTrackSelector(getState());
    if (!screenShare) return;
    await dispatch(disposeLocalTrack(screenShare));
    if (!operationIsWantedSelector(getState(), 'desktop', requestId)) return;
    await dispatch(createLocalTracks({ deviceTypes: ['video'] }));
  },
);

/** From the front to the back, or back again. */
export const switchCamera = createAsyncThunk(
  'conference-local-tracks/switchCamera',
  async (_arg: void, { getState, extra }) => {
    const camera = cameraTrackSelector(getState());
    if (!camera) return null;
    const { trackId } = camera;
    return { trackId, facingMode: await extra.getDependency(MeldoRtk).switchCamera(trackId) };
  },
);
