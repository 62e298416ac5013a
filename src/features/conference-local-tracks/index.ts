export {
  deinitLocalTracks,
  localTrackMuteChanged,
  localTrackNoDataFromSource,
  localTracksCreationFailed,
  localTrackVideoTypeChanged,
} from './actions';
export {
  createLocalTracks,
  disposeLocalTrack,
  initLocalTracks,
  muteLocalTrack,
  startScreenSharing,
  stopScreenSharing,
  switchCamera,
  unmuteLocalTrack,
} from './asyncActions';
export { getLocalTrackDeviceType } from './mediaState';
export type { MediaMuteSource } from './mediaState';
export {
  allLocalTracksAreOffSelector,
  audioIsMutedSelector,
  audioOperationIsPendingSelector,
  audioTrackSelector,
  cameraIsActiveSelector,
  cameraIsMutedSelector,
  cameraOperationIsPendingSelector,
  cameraTrackSelector,
  hasScreenShareTrackSelector,
  screenShareOperationIsPendingSelector,
  screenShareTrackSelector,
} from './selectors';
