import { type AppStateTracker, isAndroidApi29OrLower, isAndroidApi36OrHigher } from '../device';
import { type PlatformPermission, type PlatformPermissionStatus, permissions } from '../platform';
import {
  TypedEventEmitter,
  ignoreUnhandledRejection,
  isTimeoutError,
  promiseWithTimeout,
} from '../utilities';

export type PermissionKind = 'microphone' | 'camera' | 'storage' | 'photoLibrary';
/** "unknown" until it has been checked in this run. */
export type PermissionStatus = 'unknown' | PlatformPermissionStatus;

const REQUEST_TIMEOUT_MS = 1000;

/** Nothing where the device asks for no permission. */
function getPlatformPermission(kind: PermissionKind): PlatformPermission | undefined {
  switch (kind) {
    case 'microphone':
    case 'camera':
      return kind;
    case 'storage':
      return isAndroidApi29OrLower() ? 'writeExternalStorage' : undefined;
    case 'photoLibrary':
      return undefined;
  }
}

/** The last known status of each permission; people change them behind the module's back. */
export class PermissionsManager {
  private readonly state: Record<PermissionKind, PermissionStatus> = {
    microphone: 'unknown',
    camera: 'unknown',
    storage: 'unknown',
    photoLibrary: 'unknown',
  };
  private readonly emitter = new TypedEventEmitter<Record<PermissionKind, PermissionStatus>>();
  private firstCheck: Promise<void> | undefined;
  private stopFollowingAppState: (() => void) | undefined;

  constructor(private readonly appStateTracker: AppStateTracker) {}

  start(): Promise<void> {
    if (!this.firstCheck) {
      this.stopFollowingAppState = this.appStateTracker.addEventListener(appState => {
        if (appState === 'active') this.checkDevices();
      });
      this.firstCheck = this.checkDevices();
    }
    return this.firstCheck;
  }

  dispose() {
    this.stopFollowingAppState?.();
    this.firstCheck = undefined;
    this.emitter.clear();
  }

  getStatus(kind: PermissionKind): PermissionStatus {
    return this.state[kind];
  }

  addEventListener(kind: PermissionKind, listener: (status: PermissionStatus) => void) {
    return this.emitter.addEventListener(kind, listener);
  }

  /** Asks without a dialog. */
  async check(kind: PermissionKind): Promise<PermissionStatus> {
    const permission = getPlatformPermission(kind);
    return this.setStatus(kind, permission ? await permissions.check(permission) : 'granted');
  }

  /** Asks the person, if the system still lets it. */
  async request(kind: PermissionKind): Promise<PermissionStatus> {
    const permission = getPlatformPermission(kind);
    if (!permission) return this.setStatus(kind, 'granted');
    const answer = permissions.request(permission);
    try {
      // The newest Android doesn't always answer; the check at the return to the app then tells.
      const mayNotAnswer = isAndroidApi36OrHigher() && kind !== 'storage';
      return this.setStatus(
        kind,
        await (mayNotAnswer ? promiseWithTimeout(answer, REQUEST_TIMEOUT_MS) : answer),
      );
    } catch (error) {
      if (isTimeoutError(error)) return this.getStatus(kind);
      throw error;
    }
  }

  private checkDevices(): Promise<void> {
    const checks = Promise.all([this.check('microphone'), this.check('camera')]);
    // Where it fails, the last known status stays.
    return ignoreUnhandledRejection(checks.then(() => undefined));
  }

  private setStatus(kind: PermissionKind, status: PermissionStatus): PermissionStatus {
    if (status !== this.state[kind]) {
      this.state[kind] = status;
      this.emitter.emit(kind, status);
    }
    return status;
  }
}
