import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import { NETWORK_INFO_EVENT, NetworkInfo } from '../connectivity/NetworkInfo';

const LOOK_INTERVAL_MS = 200;
/** Somebody's sound comes every 20 ms, or every 400 ms while he is silent. */
const LONGEST_SILENCE_MS = 600;
/** The old network can stay for a moment when the new one is there. */
const WATCH_MS = 3_000;

/**
 * Tells how a media session is connected.
 *
 * The engine takes 17 seconds to give up a connection whose network is gone, and where ICE finds
 * another way that the far end doesn't take, it stays content without any media. So when the device
 * has changed its network, what arrives is what counts.
 */
export class IceWatch {
  /** "connected" while media can flow; never "completed". */
  state: RTCIceConnectionState = 'new';

  private isSilent = false;
  /** On the engine's clock. */
  private watchUntil = 0;
  private isWatching = false;
  private isClosed = false;
  private readonly removeListeners: (() => void)[];

  constructor(
    private readonly connection: TracedPeerConnection,
    private readonly onChange: (state: RTCIceConnectionState) => void,
  ) {
    const { peerconnection: engine } = connection;
    const followEngine = () => this.followEngine();
    engine.addEventListener('iceconnectionstatechange', followEngine);
    engine.addEventListener('connectionstatechange', followEngine);
    this.removeListeners = [
      () => engine.removeEventListener('iceconnectionstatechange', followEngine),
      () => engine.removeEventListener('connectionstatechange', followEngine),
      NetworkInfo.on(NETWORK_INFO_EVENT, () => {
        this.watchUntil = performance.now() + WATCH_MS;
        // A connection that is closed has no statistics.
        if (!this.isWatching) this.watchArrivals().catch(() => undefined);
      }),
    ];
  }

  close(): void {
    this.isClosed = true;
    for (const remove of this.removeListeners) remove();
  }

  private followEngine(): void {
    if (this.isSilent) return;
    const { connectionState, iceConnectionState } = this.connection.peerconnection;
    // Chromium's ICE state stays "disconnected" for ever.
    if (connectionState === 'failed') this.change('failed');
    else this.change(iceConnectionState === 'completed' ? 'connected' : iceConnectionState);
  }

  private change(state: RTCIceConnectionState): void {
    if (state === this.state) return;
    this.state = state;
    this.onChange(state);
  }

  private async watchArrivals(): Promise<void> {
    this.isWatching = true;
    let received = await this.countPackets();
    let heardAt = performance.now();
    while (this.isSilent || !NetworkInfo.isOnline() || performance.now() < this.watchUntil) {
      await new Promise(resolve => setTimeout(resolve, LOOK_INTERVAL_MS));
      const before = received;
      received = await this.countPackets();
      if (this.isClosed) return;
      if (received > before) {
        heardAt = performance.now();
        this.setSilent(false);
      } else if (performance.now() - heardAt >= LONGEST_SILENCE_MS) {
        // Without a network there is nothing that could be done about it.
        if (NetworkInfo.isOnline() && received > 0 && this.isSoundExpected()) this.setSilent(true);
      }
    }
    this.isWatching = false;
  }

  private setSilent(isSilent: boolean): void {
    if (isSilent === this.isSilent) return;
    this.isSilent = isSilent;
    if (isSilent) this.change('failed');
    else this.followEngine();
  }

  /** Without the answers to ICE's own questions. */
  private async countPackets(): Promise<number> {
    const statistics = await this.connection.getStats();
    const transport = [...statistics.values()].find(({ type }) => type === 'transport');
    return transport?.packetsReceived ?? 0;
  }

  private isSoundExpected(): boolean {
    return this.connection.getRemoteTracks().some(track => track.isAudioTrack());
  }
}
