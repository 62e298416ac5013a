export { setAudioOnly } from './actions';
