export { RemoteVideoView } from './RemoteVideoView';
