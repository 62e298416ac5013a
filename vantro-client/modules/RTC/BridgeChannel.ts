/*
 * Carries JSON messages between the client and the bridge over one channel, either a data channel
 * or a WebSocket. What arrives is parsed and becomes an event on the emitter of the RTCService;
 * what goes out passes through send, which insists on an open channel. An instance is used up once
 * its channel closes: a loss calls onLost, so that the owner can open another, while close ends it
 * without that call.
 */
import { BRIDGE_CHANNEL_LABEL } from '../../../contract/bridgeChannel';
import type {
  BridgeToClient,
  ClientToBridge,
  ReceiverVideoConstraints,
  SourceVideoType,
} from '../../../contract/bridgeChannel';
import { RTCEvents } from '../../events';
import { getLogger } from '../util/logger';
import type { RTCService } from './RTCService';
import type { TracedPeerConnection } from './TracedPeerConnection';

const logger = getLogger('modules/RTC/BridgeChannel');

/** Messages between us and the video bridge, and through it to the other participants. */
export class BridgeChannel {
  private readonly channel: RTCDataChannel | WebSocket;
  private readonly removeListeners: () => void;

  /** Over the peer connection's data channel, or over a WebSocket where there is a URL. */
  constructor(
    private readonly rtc: RTCService,
    peerconnection: TracedPeerConnection | null,
    url: string | null,
    onLost: () => void,
  ) {
    // Without a URL a peer connection is required.
    this.channel = url
      ? new WebSocket(url)
      : peerconnection!.peerconnection.createDataChannel(BRIDGE_CHANNEL_LABEL);
    // The two kinds of channel have the same events.
    const channel = this.channel as RTCDataChannel;
    const onOpen = () => rtc.eventEmitter.emit(RTCEvents.DATA_CHANNEL_OPEN);
    const onClose = () => {
      // The listeners go first, so that a loss is handled once. The event comes before onLost, so
      // that others hear of the closure before any replacement is made.
      this.removeListeners();
      rtc.eventEmitter.emit(RTCEvents.DATA_CHANNEL_CLOSED);
      onLost();
    };
    const onMessage = ({ data }: MessageEvent) => this.receive(data);
    channel.addEventListener('open', onOpen);
    channel.addEventListener('close', onClose);
    channel.addEventListener('message', onMessage);
    this.removeListeners = () => {
      channel.removeEventListener('open', onOpen);
      channel.removeEventListener('close', onClose);
      channel.removeEventListener('message', onMessage);
    };
  }

  isOpen(): boolean {
    // A data channel gives its state as a word, a WebSocket as a number.
    return this.channel.readyState === 'open' || this.channel.readyState === WebSocket.OPEN;
  }

  close(): void {
    // Asked before closing, since closing changes the state.
    const wasOpen = this.isOpen();
    // With the listeners gone onClose can't run, so onLost isn't called and nothing is opened
    // again; the closing event is therefore emitted by hand, and only if the channel had been
    // open.
    this.removeListeners();
    this.channel.close();
    if (wasOpen) this.rtc.eventEmitter.emit(RTCEvents.DATA_CHANNEL_CLOSED);
  }

  sendMessage(to: string, payload: unknown): void {
    this.send({ type: 'message', to, payload });
  }

  sendEndpointStatsMessage(stats: Record<string, unknown>): void {
    this.send({ type: 'endpoint-stats', stats });
  }

  sendSourceVideoType(source: string, videoType: SourceVideoType): void {
    this.send({ type: 'source-video-type', source, videoType });
  }

  sendReceiverConstraints(constraints: ReceiverVideoConstraints): void {
    this.send({ type: 'receiver-constraints', ...constraints });
  }

  private send(message: ClientToBridge): void {
    // Throwing keeps a message from being lost in silence; callers have to ask isOpen first or
    // catch the error.
    if (!this.isOpen()) throw new Error('The bridge channel is not open');
    this.channel.send(JSON.stringify(message));
  }

  private receive(data: unknown): void {
    let message: BridgeToClient;
    try {
      message = JSON.parse(String(data));
    } catch {
      logger.warn('A bridge message is no JSON');
      return;
    }
    const { eventEmitter } = this.rtc;
    // Valid JSON may still be null, hence the question mark. A type not listed here is ignored
    // without an event.
    switch (message?.type) {
      case 'message':
        eventEmitter.emit(RTCEvents.ENDPOINT_MESSAGE_RECEIVED, message.from, message.payload);
        break;
      case 'endpoint-stats':
        eventEmitter.emit(RTCEvents.ENDPOINT_STATS_RECEIVED, message.from, message.stats);
        break;
      case 'forwarded-sources':
        eventEmitter.emit(RTCEvents.FORWARDED_SOURCES_CHANGED, message.sources);
        break;
      case 'dominant-speaker':
        eventEmitter.emit(
          RTCEvents.DOMINANT_SPEAKER_CHANGED,
          message.speaker,
          message.previousSpeakers,
        );
        break;
      case 'sender-constraints':
        eventEmitter.emit(RTCEvents.SENDER_VIDEO_CONSTRAINTS_CHANGED, {
          sourceName: message.source,
          maxHeight: message.maxHeight,
        });
        break;
      case 'bandwidth-estimate':
        eventEmitter.emit(RTCEvents.BRIDGE_BWE_STATS_RECEIVED, message.bps);
        break;
    }
  }
}
