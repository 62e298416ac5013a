import { Strophe } from 'strophe.js';
import type { SMState } from 'strophe.js';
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
  /** What it takes to go on over another socket (XEP-0198). */
  private session: SMState | null = null;

  constructor(address: string) {
    super(address, {
      enableStreamManagement: true,
      streamManagement: {
        storage: {
          load: () => this.session,
          save: (_key, session) => (this.session = session),
          clear: () => (this.session = null),
        },
      },
    });
  }

  /** Seconds that the service keeps the session without a socket; 0 where it doesn't. */
  get resumableFor(): number {
    return this.session?.resumeSupported ? (this.session.max ?? 0) : 0;
  }

  /** Without the farewell that would end the session too. */
  abandonSocket(reason: string): void {
    this._doDisconnect(reason);
  }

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
    this.session = null;
    super.disconnect(reason);
    const { socket } = this._proto as { socket?: WebSocket | null };
    if (socket) socket.onmessage = null;
  }
}
