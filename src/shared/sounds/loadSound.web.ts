/*
 * Plays a sound through the browser's audio element and notes its name once it has started.
 */
import type { LoadSound } from './types';

export const loadSound: LoadSound = (path, name) => {
  const audio = new Audio(path);
  audio.preload = 'auto';
  return {
    loaded: new Promise((resolve, reject) => {
      audio.oncanplaythrough = () => resolve();
      audio.onerror = () => reject(new Error(audio.error?.message));
    }),
    async play() {
      audio.currentTime = 0;
      await audio.play();
      window.host.playedSounds.push(name);
    },
    release() {
      audio.pause();
      // Without its source, the reloaded element lets go of the file.
      audio.removeAttribute('src');
      audio.load();
    },
  };
};
