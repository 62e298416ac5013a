export { LocalCameraView } from './LocalCameraView';
export { ScreenSharePicker } from './ScreenSharePicker';
