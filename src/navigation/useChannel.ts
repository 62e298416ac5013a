/*
 * Ties a component to a channel, drawing it anew when the channel's snapshot changes.
 */
import { useCallback, useSyncExternalStore } from 'react';

/**
 * getSnapshot must return the same reference until something changes: React compares snapshots by
 * identity, and a fresh array on each call would make it draw without end.
 */
interface Channel<Snapshot> {
  addEventListener(listener: () => void): () => void;
  getSnapshot(): Snapshot;
}

/** What the channel shows at the moment. */
export function useChannel<Snapshot>(channel: Channel<Snapshot>): Snapshot {
  // The subscribing function is memoised, because React unsubscribes and subscribes again whenever
  // it gets a different one.
  return useSyncExternalStore(
    useCallback(listener => channel.addEventListener(listener), [channel]),
    () => channel.getSnapshot(),
  );
}
