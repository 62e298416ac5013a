/*
 * Combines the app state and a flag set from outside into one answer: whether notices can be seen.
 * Both inputs go through change, which tells listeners only when that answer flips. The
 * notification and snackbar channels listen and recalculate.
 */
import type { AppStateTracker } from '../device';
import { TypedEventEmitter } from '../utilities';

/** Nobody reads a notice while the app is in the background or a small picture. */
export class NotificationsVisibility {
  private isInForeground: boolean;
  private isExternallyHidden = false;
  private readonly emitter = new TypedEventEmitter<{ change: void }>();
  private readonly stopFollowingAppState: () => void;

  constructor(appStateTracker: AppStateTracker) {
    // Any state other than active counts as hidden.
    this.isInForeground = appStateTracker.currentState === 'active';
    this.stopFollowingAppState = appStateTracker.addEventListener(appState =>
      this.change(() => {
        this.isInForeground = appState === 'active';
      }),
    );
  }

  get isVisible(): boolean {
    return this.isInForeground && !this.isExternallyHidden;
  }

  /** For the picture-in-picture mode. */
  setExternallyHidden(isHidden: boolean) {
    this.change(() => {
      this.isExternallyHidden = isHidden;
    });
  }

  addEventListener(listener: () => void) {
    return this.emitter.addEventListener('change', listener);
  }

  dispose() {
    this.stopFollowingAppState();
    this.emitter.clear();
  }

  private change(apply: () => void) {
    const wasVisible = this.isVisible;
    apply();
    // Going to the background while already externally hidden leaves isVisible false, so nothing
    // is emitted.
    if (this.isVisible !== wasVisible) this.emitter.emit('change');
  }
}
