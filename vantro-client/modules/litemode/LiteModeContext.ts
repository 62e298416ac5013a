/*
 * Keeps the frames of remote tracks from the decoder when the lite mode flag is on. For a remote
 * track that is added, the receiver's encoded streams are opened and joined through a transform
 * that passes nothing on. With the flag off no listener is registered, and received media takes
 * its usual path.
 */
import type { VantroConference } from '../../VantroConference';
import { RTCEvents } from '../../events';
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import type { VantroRemoteTrack } from '../RTC/VantroRemoteTrack';
import { FeatureFlags } from '../util/FeatureFlags';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/litemode/LiteModeContext');

/** https://w3c.github.io/webrtc-encoded-transform/ in the form that Chromium had first. */
interface EncodedReceiver extends RTCRtpReceiver {
  createEncodedStreams(): { readable: ReadableStream; writable: WritableStream };
  /**
   * Kept on the receiver itself, so the mark lasts as long as the receiver and also holds when it
   * is found again for another track event.
   */
  kVantroLiteMode?: boolean;
}

/** Lets media arrive without decoding it, for load tests with many participants on one machine. */
export class LiteModeContext {
  readonly enabled = FeatureFlags.isRunInLiteModeEnabled();

  constructor(conference: VantroConference) {
    if (!this.enabled) return;
    conference.rtc.on(
      RTCEvents.REMOTE_TRACK_ADDED,
      (track: VantroRemoteTrack, tpc: TracedPeerConnection) => discardFrames(track, tpc),
    );
  }
}

function discardFrames(track: VantroRemoteTrack, tpc: TracedPeerConnection): void {
  const receiver = tpc.findReceiverForTrack(track.getTrack()) as EncodedReceiver | undefined;
  if (!receiver) {
    logger.warn(`Could not set up lite mode for ${track.getSourceName()} in connection ${tpc.id}`);
    return;
  }
  // Its streams can be opened only once.
  if (receiver.kVantroLiteMode) return;
  receiver.kVantroLiteMode = true;
  const { readable, writable } = receiver.createEncodedStreams();
  // The transform enqueues nothing, so each encoded frame is taken in and dropped. The promise of
  // the pipe rejects when either end fails, and the catch keeps that from becoming an unhandled
  // rejection.
  readable
    .pipeThrough(new TransformStream({ transform: () => {} }))
    .pipeTo(writable)
    .catch(error => logger.debug('A received track ended:', error));
}
