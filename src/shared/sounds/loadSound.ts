import { createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import type { AudioStatus } from 'expo-audio';
import { ignoreUnhandledRejection } from '../utilities';
import type { LoadSound } from './types';

// A short sound takes the audio away from nobody, and is heard in the background too. This also
// puts the phone's audio route back to normal, so it has to come before a meeting chooses one.
void ignoreUnhandledRejection(
  setAudioModeAsync({
    interruptionMode: 'mixWithOthers',
    shouldPlayInBackground: true,
    playsInSilentMode: true,
    allowsRecording: false,
    shouldRouteThroughEarpiece: false,
  }),
);

export const loadSound: LoadSound = path => {
  const player = createAudioPlayer({ uri: path });

  const reach = (isReached: (status: AudioStatus) => boolean) =>
    new Promise<void>((resolve, reject) => {
      const subscription = player.addListener('playbackStatusUpdate', status => {
        if (status.error) reject(new Error(status.error));
        else if (isReached(status)) resolve();
        else return;
        subscription.remove();
      });
    });

  const loaded = reach(({ isLoaded }) => isLoaded);
  return {
    loaded,
    async play() {
      await loaded;
      await player.seekTo(0);
      const ended = reach(({ didJustFinish }) => didJustFinish);
      player.play();
      await ended;
    },
    release: () => player.remove(),
  };
};
