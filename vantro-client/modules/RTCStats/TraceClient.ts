/*
 * Sends trace records over a WebSocket that it opens when constructed. Records made before the
 * socket is open wait in a queue, which is emptied in order on 'open'.
 */
import { getLogger } from '../util/logger';

const logger = getLogger('modules/RTCStats/TraceClient');

export interface TraceOptions {
  endpoint: string;
  meetingName: string;
  isBreakoutRoom: boolean;
  onClose(event: CloseEvent): void;
}

/** The line to a statistics server: one JSON record an entry, in the order in which they happened. */
export class TraceClient {
  private readonly socket: WebSocket;
  private waiting: string[] = [];

  constructor({ endpoint, meetingName, isBreakoutRoom, onClose }: TraceOptions) {
    this.socket = new WebSocket(endpoint);
    this.socket.addEventListener('open', () => {
      for (const entry of this.waiting) this.socket.send(entry);
      this.waiting = [];
    });
    this.socket.addEventListener('close', onClose);
    this.socket.addEventListener('error', () => logger.warn('The trace is interrupted'));
    // The socket is still connecting here, so this record is queued first and reaches the server
    // before all others.
    this.send('meeting', null, { name: meetingName, isBreakoutRoom });
  }

  send(type: string, peerConnectionId: string | null, data: unknown): void {
    // The time is taken now, so waiting in the queue doesn't shift it.
    const entry = JSON.stringify({ type, peerConnectionId, data, timestamp: Date.now() });
    if (this.socket.readyState === WebSocket.OPEN) this.socket.send(entry);
    else this.waiting.push(entry);
  }

  close(): void {
    this.socket.close();
  }
}
