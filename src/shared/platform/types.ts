/** What the host app gives the module. A host may lack any module but the first. */
export interface HostModules {
  ExternalApiModule: ExternalApiModule;
  BrightnessInfoModule?: BrightnessInfoModule;
  ThermalStateModule?: ThermalStateModule;
  ScreenStateModule?: ScreenStateModule;
}

export interface ExternalApiModule {
  /** The module is done: the host closes it and opens the address, if there is one. */
  sendReadyToClose(url?: string): void;
  /** Returns the function that removes the listener. */
  addListener<Name extends keyof HostEvents>(
    event: Name,
    callback: (payload: HostEvents[Name]) => void,
  ): () => void;
}

export interface HostEvents {
  HANG_UP: void;
  ENTER_PICTURE_IN_PICTURE: void;
  EXIT_PICTURE_IN_PICTURE: void;
  TOGGLE_SCREEN_SHARE: { enabled: boolean };
}

export interface BrightnessInfoModule {
  /** From 0 to 1. */
  getBrightness?(): Promise<number>;
  /** 1 when the phone adapts it to the light, 2 when a person sets it. */
  getMode?(): Promise<number>;
}

export interface ThermalStateModule {
  getThermalState(): Promise<string>;
}

export interface ScreenStateModule {
  getIsInteractive?(): Promise<boolean>;
}

export interface PlatformAppState {
  /** "active" while the app is in the foreground. */
  readonly current: string;
  /** Returns the function that removes the listener. */
  addListener(callback: (state: string) => void): () => void;
}

export type TimerId = number;

export interface BackgroundTimers {
  setTimeout(callback: () => void, delayMs?: number): TimerId;
  clearTimeout(id: TimerId | undefined): void;
  setInterval(callback: () => void, intervalMs?: number): TimerId;
  clearInterval(id: TimerId | undefined): void;
}

/** What the device keeps between meetings. */
export interface DeviceStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
  getAllKeys(): Promise<readonly string[]>;
  multiGet(keys: readonly string[]): Promise<readonly [key: string, value: string | null][]>;
}

export interface DeviceInfo {
  getPowerState(): Promise<PowerState>;
  /** From 0 to 1. */
  getBrightness(): Promise<number>;
  /** In bytes. */
  getUsedMemory(): Promise<number>;
  getAppVersion(): string;
  getBuildNumber(): string;
  getModel(): string;
  getDeviceName(): Promise<string | undefined>;
  /** Android's. */
  readonly apiLevel: number;
}

export interface PowerState {
  /** From 0 to 1; absent when the device doesn't tell. */
  batteryLevel?: number;
  batteryState?: BatteryState;
  lowPowerMode?: boolean;
}

export type BatteryState = 'unplugged' | 'charging' | 'full' | 'notCharging';

/** Files are named by their path, without a scheme. */
export interface DeviceFiles {
  readonly directories: FileSystemDirectories;
  exists(path: string): Promise<boolean>;
  makeDirectory(path: string): Promise<void>;
  move(from: string, to: string): Promise<void>;
  remove(path: string): Promise<void>;
  /** Opens the system's share sheet; ends when the person has chosen or dismissed it. */
  share(path: string): Promise<void>;
}

export interface FileSystemDirectories {
  /** The public one, which the person sees in the phone's file manager. */
  downloads: string;
  cache: string;
  documents: string;
}

/** The module's script, replaced without a new release of the host app. */
export interface ScriptUpdates {
  /** The update that the service offers, if there is one. */
  find(): Promise<UpdatePackage | undefined>;
  /** Downloads it for the next start; false when the phone refuses it. */
  install(): Promise<boolean>;
}

export interface UpdatePackage {
  /** Names the release. */
  label: string;
}
