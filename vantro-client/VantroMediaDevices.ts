/*
 * Keeps track of whether camera and microphone may be used, and passes on changes in the list of
 * devices. init() connects it to RTCService and to the engine's permission queries. What either
 * reports about permissions meets in handlePermissionsChange(), which stores it, emits an event
 * when something differs and then has the devices listed if one is granted.
 * isDevicePermissionGranted() answers from that stored state where it can and otherwise asks the
 * engine.
 */
import { RTCEvents, VantroMediaDevicesEvents } from './events';
import { RTCService } from './modules/RTC/RTCService';
import { browser } from './modules/util/EngineCapabilities';
import { ListenerBase } from './modules/util/ListenerBase';

type Permissions = Partial<Record<'audio' | 'video', boolean>>;
type PermissionName = 'camera' | 'microphone';

const permissionNames = new Map<string | undefined, PermissionName[]>([
  ['audio', ['microphone']],
  ['video', ['camera']],
]);

/** The devices as a whole: which there are, and whether we may use them. */
class MediaDevices extends ListenerBase {
  private _initialized = false;
  /**
   * A missing entry means not yet known, which is different from false.
   */
  private _permissions: Permissions = {};
  /** Whether the engine can be asked for permissions at all. */
  private canQueryPermissions = Promise.resolve(false);

  init(): void {
    if (this._initialized) return;
    this._initialized = true;
    RTCService.addListener(RTCEvents.DEVICE_LIST_CHANGED, (devices: MediaDeviceInfo[]) =>
      this.eventEmitter.emit(VantroMediaDevicesEvents.DEVICE_LIST_CHANGED, devices),
    );
    RTCService.addListener(RTCEvents.PERMISSIONS_CHANGED, (change: Permissions) =>
      this.handlePermissionsChange(change),
    );
    // One failed query is enough for false, as Promise.all rejects with the first; the other
    // permission is still followed if its own query worked.
    this.canQueryPermissions = Promise.all([
      this.followPermission('camera', 'video'),
      this.followPermission('microphone', 'audio'),
    ]).then(
      () => true,
      () => false,
    );
  }

  enumerateDevices(callback: (devices: MediaDeviceInfo[]) => void): void {
    RTCService.enumerateDevices(callback);
  }

  isDeviceChangeAvailable(kind?: string): boolean {
    return RTCService.isDeviceChangeAvailable(kind);
  }

  /** For both when it is neither "audio" nor "video". */
  async isDevicePermissionGranted(mediaType?: string): Promise<boolean> {
    // Without a media type nothing is found here, so both permissions are queried, and one denied
    // makes the answer false.
    const known = this._permissions[mediaType as keyof Permissions];
    if (known !== undefined) return known;
    if (!(await this.canQueryPermissions)) return false;
    const names = permissionNames.get(mediaType) ?? ['camera', 'microphone'];
    try {
      return (await Promise.all(names.map(queryPermission))).every(isGranted);
    } catch {
      return false;
    }
  }

  isMultipleAudioInputSupported(): boolean {
    return !(browser.isFirefox() && browser.isVersionLessThan(101)) && !browser.isIosBrowser();
  }

  getAudioOutputDevice(): string {
    return RTCService.getAudioOutputDevice();
  }

  setAudioOutputDevice(deviceId: string): Promise<void> {
    return RTCService.setAudioOutputDevice(deviceId);
  }

  getFeatureDetectionAudioEl(): HTMLAudioElement | undefined {
    return RTCService.getFeatureDetectionAudioEl();
  }

  emitEvent(event: string, ...details: unknown[]): void {
    this.eventEmitter.emit(event, ...details);
  }

  private async followPermission(name: PermissionName, mediaType: 'audio' | 'video') {
    const status = await queryPermission(name);
    const update = () => this.handlePermissionsChange({ [mediaType]: isGranted(status) });
    // Run before the handler is set: an answer without a state throws here, which makes init()
    // take permissions as not queryable.
    update();
    status.onchange = update;
  }

  private handlePermissionsChange(change: Permissions): void {
    const permissions = { ...this._permissions, ...change };
    const { audio, video } = this._permissions;
    // With {video: false} stored, a change {audio: true} gives {video: false, audio: true} and
    // goes on; the same change again differs in nothing and ends here.
    if (permissions.audio === audio && permissions.video === video) return;
    this._permissions = permissions;
    this.eventEmitter.emit(VantroMediaDevicesEvents.PERMISSIONS_CHANGED, permissions);
    // Devices have no names before.
    if (permissions.audio || permissions.video) RTCService.enumerateDevices(() => {});
  }
}

export const VantroMediaDevices = new MediaDevices();

/**
 * Being async, it turns a missing navigator.permissions into a rejection, which the callers
 * handle, instead of an exception thrown on the spot.
 */
async function queryPermission(name: PermissionName): Promise<PermissionStatus> {
  return navigator.permissions.query({ name: name as PermissionName & globalThis.PermissionName });
}

/** Some engines call the state a status. */
function isGranted(answer: { state?: unknown; status?: unknown }): boolean {
  const state = answer.state ?? answer.status;
  if (typeof state !== 'string') throw new Error('A permission without a state');
  return state === 'granted';
}
