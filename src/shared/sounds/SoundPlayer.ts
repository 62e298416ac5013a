/*
 * Holds a loaded or still loading sound for each name: `preload` fills the map, `play` looks a
 * name up and starts it, and `dispose` releases and forgets everything.
 */
import { hostModules } from '../platform';
import { SentryLogger } from '../reporting';
import { loadSound } from './loadSound';
import { SOUND_FILES } from './soundFiles';
import type { SoundName } from './soundFiles';
import type { Sound } from './types';

/** Plays short sounds. Nobody waits for one, and a failure is only reported. */
export class SoundPlayer {
  private readonly sounds = new Map<string, Sound>();

  preload(): void {
    // Without the host's module there is no directory; the map stays empty and `play` returns
    // false.
    const directory = hostModules.AppInfoModule?.getSoundsPath();
    if (directory === undefined) return;
    for (const [name, file] of Object.entries(SOUND_FILES)) {
      const sound = loadSound(directory + file, name);
      // Stored before loading ends, so `play` returns true even for a sound whose file fails
      // later.
      this.sounds.set(name, sound);
      sound.loaded.catch(error =>
        SentryLogger.logError(new Error(`SoundPlayer: не удалось загрузить звук ${name}`), error),
      );
    }
  }

  /** Whether there is such a sound. */
  play(name: SoundName): boolean {
    const sound = this.sounds.get(name);
    sound
      ?.play()
      .catch(() =>
        SentryLogger.logInfo('SoundPlayer', { message: `не удалось проиграть звук ${name}` }),
      );
    return sound !== undefined;
  }

  dispose(): void {
    for (const sound of this.sounds.values()) sound.release();
    this.sounds.clear();
  }
}
