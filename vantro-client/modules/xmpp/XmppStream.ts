import { Strophe } from 'strophe.js';
import type { JingleDispatcher } from '../jingle/JingleDispatcher';

// Its own lines quote what it was given. What matters is logged by us, without credentials.
Strophe.setLogLevel(Strophe.LogLevel.FATAL);

/**
 * strophe wakes up ten times a second to see whether there is anything to send or any of its
 * timers is due. Over a WebSocket everything goes out at once, and our timers are our own: the
 * phone can sleep.
 */
export class XmppStream extends Strophe.Connection {
  jingle!: JingleDispatcher;
  /** The main room's JID while we move back to it from a breakout room. */
  _breakoutMovingToMain?: string;

  override _scheduleIdle(): void {}

  override _onIdle(): void {
    super._onIdle();
    clearTimeout(this._idleTimeout ?? undefined);
  }

  /**
   * What still comes in is nobody's business any more. strophe would look at it in a way that the
   * phone's XML documents don't know.
   */
  override disconnect(reason?: string): void {
    super.disconnect(reason);
    const { socket } = this._proto as { socket?: WebSocket | null };
    if (socket) socket.onmessage = null;
  }
}
