/*
 * Drives `SoundPlayer` and the phone's `loadSound` with fake players in place of `expo-audio`.
 * Creating a player files it under its address, and the test then sends it status updates to play
 * the part of the device. What each player was told to do is read back from its `calls`.
 */
import type { AudioStatus } from 'expo-audio';
import { NativeModules } from 'react-native';
import { SentryLogger } from '../reporting';
import { TypedEventEmitter, delay } from '../utilities';
import { SoundPlayer } from '.';

type Status = Partial<AudioStatus>;

/** The phone's players, by file. The test says how they get on. */
const mockPlayers: Record<string, MockPlayer> = {};

class MockPlayer extends TypedEventEmitter<{ playbackStatusUpdate: Status }> {
  readonly calls: string[] = [];
  addListener(event: 'playbackStatusUpdate', callback: (status: Status) => void) {
    return { remove: this.addEventListener(event, callback) };
  }
  tell = (status: Status) => this.emit('playbackStatusUpdate', status);
  seekTo = async (seconds: number) => this.calls.push(`seek to ${seconds}`);
  play = () => this.calls.push('play');
  remove = () => this.calls.push('remove');
}

// Jest lifts this call above the imports, so `mockPlayers` and `MockPlayer` may be touched only
// later, when a player is created. `setAudioModeAsync` has to exist because `loadSound` calls it
// as soon as it is imported.
jest.mock('expo-audio', () => ({
  setAudioModeAsync: async () => {},
  createAudioPlayer: ({ uri }: { uri: string }) => (mockPlayers[uri] = new MockPlayer()),
}));

test('a sound is heard from its beginning; one that fails is reported and holds up nobody', async () => {
  const logError = jest.spyOn(SentryLogger, 'logError').mockImplementation();
  const logInfo = jest.spyOn(SentryLogger, 'logInfo').mockImplementation();
  NativeModules.AppInfoModule = { getSoundsPath: () => 'file:///sounds/' };
  const sounds = new SoundPlayer();
  expect(sounds.play('knock')).toBe(false);

  sounds.preload();
  const files = Object.keys(mockPlayers);
  expect(files).toHaveLength(11);
  const { 'file:///sounds/knock.mp3': knock, 'file:///sounds/joined.mp3': joined } = mockPlayers;
  expect(sounds.play('knock')).toBe(true);
  knock!.tell({ isLoaded: true });
  joined!.tell({ error: 'no such file' });
  // Lets `play` get past its awaits on `loaded` and `seekTo`, after which the player is started.
  await delay(0);
  expect(knock!.calls).toEqual(['seek to 0', 'play']);
  expect(logError.mock.calls).toEqual([
    [
      new Error('SoundPlayer: не удалось загрузить звук participantJoined'),
      new Error('no such file'),
    ],
  ]);

  // The failed sound is still in the map, hence true; its playback then rejects on `loaded`.
  expect(sounds.play('participantJoined')).toBe(true);
  // By now `knock` is waiting for its end, so this error rejects the playback and not the loading.
  knock!.tell({ error: 'the speaker is gone' });
  await delay(0);
  expect(logInfo.mock.calls.map(([category, { message }]) => [category, message])).toEqual([
    ['SoundPlayer', 'не удалось проиграть звук participantJoined'],
    ['SoundPlayer', 'не удалось проиграть звук knock'],
  ]);

  sounds.dispose();
  expect(files.filter(file => mockPlayers[file]!.calls.at(-1) !== 'remove')).toEqual([]);
  expect(sounds.play('knock')).toBe(false);
});
