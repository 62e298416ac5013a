import { platformAppState } from '../platform';
import { TypedEventEmitter } from '../utilities';

export class AppStateTracker {
  private readonly changes = new TypedEventEmitter<{ change: string }>();
  private readonly stopFollowing = platformAppState.addListener(state =>
    this.changes.emit('change', state),
  );

  /** "active" while the app is in the foreground. */
  get currentState() {
    return platformAppState.current;
  }

  /** Gives the function that removes the listener again. */
  addEventListener(listener: (state: string) => void) {
    return this.changes.addEventListener('change', listener);
  }

  dispose() {
    this.stopFollowing();
    this.changes.clear();
  }
}
