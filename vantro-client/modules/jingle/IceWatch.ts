import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import { NETWORK_INFO_EVENT, NetworkInfo } from '../connectivity/NetworkInfo';
import type { NetworkInfoRecord } from '../connectivity/NetworkInfo';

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
  /** Of the present watch; the one before ends when it is no longer its own. */
  private watch: object | undefined;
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
      NetworkInfo.on(NETWORK_INFO_EVENT, ({ isOnline }: NetworkInfoRecord) => {
        if (isOnline) void this.watchArrivals();
      }),
    ];
  }

  close(): void {
    this.watch = undefined;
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
    const watch = {};
    this.watch = watch;
    let received = await this.countPackets();
    let silenceMs = 0;
    for (let ms = 0; this.isSilent || ms < WATCH_MS; ms += LOOK_INTERVAL_MS) {
      await new Promise(resolve => setTimeout(resolve, LOOK_INTERVAL_MS));
      const before = received;
      received = await this.countPackets();
      if (watch !== this.watch) return;
      silenceMs = received > before ? 0 : silenceMs + LOOK_INTERVAL_MS;
      if (!silenceMs) this.setSilent(false);
      else if (silenceMs >= LONGEST_SILENCE_MS && this.isSoundExpected()) this.setSilent(true);
    }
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
