export { SoundPlayer } from './SoundPlayer';
export type { SoundName } from './soundFiles';
