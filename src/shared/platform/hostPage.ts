import type { TypedEventEmitter } from '../utilities';
import type {
  BatteryState,
  DeviceInfo,
  HostEvents,
  HostModules,
  PlatformPermissions,
  ScriptUpdates,
  SystemAlert,
} from './types';

/**
 * `window.host` in a browser: the page that plays the phone and the host app. The browser's
 * halves of this layer speak to it, and so do the device panel, tests and the console.
 */
export interface HostPage {
  /** Whose phone it is, as in `?user=anna`. */
  readonly person: string;

  /** What the phone answers and the module is told. */
  readonly state: Readonly<HostState>;
  change(changes: Partial<HostState>): void;
  /** Returns the function that removes the listener. */
  onChange(listener: (state: Readonly<HostState>) => void): () => void;

  /** Sends the module an event of the host app. */
  emit: TypedEventEmitter<HostEvents>['emit'];
  /** Every call that the module made to the host, the oldest first. */
  readonly calls: readonly HostCall[];
  /** The latest lines of the host app's log, each with its level first. */
  readonly log: readonly string[];
  /** The short sounds that were heard, by name, the oldest first. */
  readonly playedSounds: string[];

  /** Evaluates the module's script once more in the same page, as an installed update does. */
  takeScriptAnew(): Promise<void>;

  readonly modules: HostModules;
  readonly deviceInfo: Omit<DeviceInfo, 'apiLevel'>;
  readonly scriptUpdates: ScriptUpdates;
  readonly permissions: PlatformPermissions;
  showAlert(alert: SystemAlert): void;
  /** The phone's files, by path. */
  readonly files: Map<string, Blob>;
  /** The module's entry hands itself over here; what ran before is unmounted first. */
  start(module: StartedModule): void;
}

export interface HostState {
  appState: 'active' | 'inactive' | 'background';
  /** Absent for the phone's own language. */
  language: string | undefined;
  /** From 0 to 1. */
  batteryLevel: number;
  batteryState: BatteryState;
  lowPowerMode: boolean;
  /** From 0 to 1. */
  brightness: number;
  /** 1 when the phone adapts it to the light, 2 when a person sets it. */
  brightnessMode: number;
  screenOn: boolean;
  thermalState: string;
  /** In bytes. */
  usedMemory: number;
  isOnline: boolean;
  networkType: 'wifi' | 'cellular' | 'ethernet' | 'other';
  isMetered: boolean;
  microphonePermission: PermissionAnswer;
  cameraPermission: PermissionAnswer;
  scriptUpdate: 'none' | 'offered' | 'refused';
  /** What the phone fails to tell. */
  failing: readonly Reading[];
}

/** With "ask" the person answers each request in a dialog of the system. */
export type PermissionAnswer = 'ask' | 'granted' | 'denied' | 'blocked';

export type Reading =
  'battery' | 'brightness' | 'screen' | 'thermalState' | 'memory' | 'scriptUpdate';

export interface HostCall {
  /** As in "ExternalApiModule.sendReadyToClose". */
  name: string;
  arguments: readonly unknown[];
  /** Milliseconds since the epoch. */
  at: number;
}

export interface StartedModule {
  /** With the launch parameters; again whenever they change. */
  render(props: object): void;
  unmount(): void;
}

declare global {
  interface Window {
    host: HostPage;
  }
}
