import type { MediaEngine } from './types';

const streams = new Map<string, WeakRef<MediaStream>>();
const gone = new FinalizationRegistry<string>(url => streams.delete(url));

/** For video views: the stream behind an address, as long as somebody still holds it. */
export const findStream = (streamURL: string): MediaStream | undefined =>
  streams.get(streamURL)?.deref();

export const mediaEngine: MediaEngine = {
  getStreamURL(stream) {
    if (!streams.has(stream.id)) {
      streams.set(stream.id, new WeakRef(stream));
      gone.register(stream, stream.id);
    }
    return stream.id;
  },
  // A browser plays only what is on the page.
  play(stream) {
    const element = document.createElement('audio');
    element.hidden = true;
    element.autoplay = true;
    element.srcObject = stream;
    document.body.append(element);
    return {
      setVolume(volume) {
        element.volume = volume;
      },
      stop() {
        element.srcObject = null;
        element.remove();
      },
    };
  },
  setVideoEffects() {},
};
