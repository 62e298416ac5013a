import { WebSocket } from 'ws';
// Before the replacement below: strophe brings a WebSocket of its own to Node.js.
import 'strophe.js';

/** The local service signs its own certificate. */
class TrustingWebSocket extends WebSocket {
  constructor(address: string, protocols?: string | string[]) {
    super(address, protocols, { rejectUnauthorized: false });
    // In a browser an error that nobody listens to is no reason to end the page.
    this.on('error', () => undefined);
  }
}

globalThis.WebSocket = TrustingWebSocket as unknown as typeof globalThis.WebSocket;
