/*
 * Holds the state of one call and tells its listeners when that changes. `setState` is the way in:
 * it compares, stores and then emits a `StateChange` with the old and the new state, all before it
 * returns.
 */
import type { ChatRoom } from '../xmpp/ChatRoom';
import { ListenerBase } from '../util/ListenerBase';
import type { VideoSIPGWState } from './VideoSIPGWConstants';

const STATE_CHANGED = 'stateChanged';

export interface StateChange {
  address: string;
  displayName?: string;
  /**
   * Undefined in the first change, as a call begins without a state.
   */
  oldState: VideoSIPGWState | undefined;
  newState: VideoSIPGWState;
  failureReason?: string;
}

type StateListener = (change: StateChange) => void;

/** A call of the room to somebody's video phone. */
export class VideoSIPGWSession extends ListenerBase {
  private state: VideoSIPGWState | undefined;

  constructor(
    readonly sipAddress: string,
    readonly displayName: string | undefined,
    readonly chatRoom: ChatRoom,
  ) {
    super();
  }

  setState(newState: VideoSIPGWState, failureReason?: string): void {
    const oldState = this.state;
    // A repeated state is no change, even if it comes with another failure reason.
    if (newState === oldState) return;
    // Stored before the event, so a listener that sets a state again is compared with the new one.
    this.state = newState;
    const { sipAddress: address, displayName } = this;
    const change: StateChange = { address, displayName, oldState, newState, failureReason };
    this.eventEmitter.emit(STATE_CHANGED, change);
  }

  addStateListener(listener: StateListener): void {
    this.on(STATE_CHANGED, listener);
  }

  removeStateListener(listener: StateListener): void {
    this.off(STATE_CHANGED, listener);
  }
}
