import type { MediaEngine } from './types';

/** What the phone's WebRTC has beyond the standard. */
interface PhoneStream extends MediaStream {
  toURL(): string;
}
interface PhoneTrack extends MediaStreamTrack {
  _setVolume(volume: number): void;
  /** Only of a camera. */
  _setVideoEffects?(names: readonly string[] | null): void;
}

export const mediaEngine: MediaEngine = {
  getStreamURL: stream => (stream as PhoneStream).toURL(),
  // It plays by itself whatever arrives.
  play: stream => ({
    setVolume(volume) {
      for (const track of stream.getAudioTracks()) (track as PhoneTrack)._setVolume(volume);
    },
    stop() {},
  }),
  setVideoEffects: (track, names) => (track as PhoneTrack)._setVideoEffects?.(names),
};
