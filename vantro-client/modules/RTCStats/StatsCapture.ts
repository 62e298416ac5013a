/*
 * Traces peer connections as a stream of entries. Following one writes a 'created' entry at once,
 * then an entry for each state change and, at each poll interval, one with its WebRTC statistics.
 * Entries leave through the sendEntry callback, while onEvent hears of the state changes alone.
 */
import type { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/RTCStats/StatsCapture');

const stateEvents = [
  'connectionstatechange',
  'iceconnectionstatechange',
  'signalingstatechange',
] as const;

export interface CaptureOptions {
  pollInterval: number;
  /** Session descriptions hold the addresses of both sides. */
  sendSdp: boolean;
  sendEntry(type: string, peerConnectionId: string, data: unknown): void;
  onEvent(event: { type: string; peerConnectionId: string }): void;
}

/** Writes down how peer connections fare until they are closed. */
export class StatsCapture {
  private timers: ReturnType<typeof setInterval>[] = [];

  constructor(private readonly options: CaptureOptions) {}

  follow({ id, peerconnection }: TracedPeerConnection): void {
    const { pollInterval, sendSdp, sendEntry, onEvent } = this.options;
    const peerConnectionId = `PC_${id}`;
    // Reads the states when it is called, so each entry shows them as they are at that moment.
    // With sendSdp false the spread adds nothing.
    const describe = () => {
      const { connectionState, iceConnectionState, signalingState } = peerconnection;
      const { localDescription, remoteDescription } = peerconnection;
      return {
        connectionState,
        iceConnectionState,
        signalingState,
        ...(sendSdp && { localDescription, remoteDescription }),
      };
    };
    sendEntry('created', peerConnectionId, describe());
    for (const type of stateEvents) {
      peerconnection.addEventListener(type, () => {
        sendEntry(type, peerConnectionId, describe());
        onEvent({ type, peerConnectionId });
      });
    }
    const timer = setInterval(() => {
      // Polling ends at the first tick that finds the connection closed.
      if (peerconnection.connectionState === 'closed') {
        clearInterval(timer);
        return;
      }
      // A failed poll is only logged, and the next tick tries again.
      peerconnection.getStats().then(
        stats => sendEntry('statistics', peerConnectionId, [...stats.values()]),
        error => logger.warn('No statistics', error),
      );
    }, pollInterval);
    this.timers.push(timer);
  }

  stop(): void {
    this.timers.forEach(clearInterval);
    this.timers = [];
  }
}
