import { type NetworkState, networkMonitor } from '../platform';
import { Deferred, TypedEventEmitter } from '../utilities';

export type NetworkStatus = 'unknown' | 'online' | 'offline';

/** Whether the device is online, over what, and how well. */
export class NetworkManager {
  private state: NetworkState | undefined;
  private readonly ready = new Deferred();
  private readonly changes = new TypedEventEmitter<{ change: NetworkStatus }>();
  private stopWatching: (() => void) | undefined;

  start() {
    this.stopWatching ??= networkMonitor.addListener(state => {
      const before = this.state;
      this.state = state;
      this.ready.resolve();
      // Between two networks the device may never be offline, but what it had open is lost.
      const isOther = before?.isConnected !== state.isConnected || before.type !== state.type;
      if (isOther) this.notifyListeners();
    });
  }

  dispose() {
    this.stopWatching?.();
    this.stopWatching = undefined;
    this.changes.clear();
  }

  subscribe(callback: (status: NetworkStatus) => void): () => void {
    return this.changes.addEventListener('change', callback);
  }

  getStatus(): NetworkStatus {
    if (!this.state) return 'unknown';
    return this.state.isConnected ? 'online' : 'offline';
  }

  getNetworkType(): string {
    return this.state?.type ?? 'unknown';
  }

  waitForReady(): Promise<void> {
    return this.ready.unwrap();
  }

  /** Good enough for downloads that nobody waits for. */
  isGoodConnection(): boolean {
    return Boolean(this.state?.isConnected && !this.state.isMetered);
  }

  notifyListeners() {
    this.changes.emit('change', this.getStatus());
  }
}
