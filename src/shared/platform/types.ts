/** What the host app gives the module. A host may lack any module but the first. */
export interface HostModules {
  ExternalApiModule: ExternalApiModule;
  AppInfoModule?: AppInfoModule;
  BrightnessInfoModule?: BrightnessInfoModule;
  ThermalStateModule?: ThermalStateModule;
  ScreenStateModule?: ScreenStateModule;
  NavigationBarModule?: NavigationBarModule;
  LogBridgeModule?: LogBridgeModule;
  WiFiStatsModule?: WiFiStatsModule;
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

export interface AppInfoModule {
  /** The directory of the short sounds, with the separator at its end. */
  getSoundsPath(): string;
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

export interface NavigationBarModule {
  /** Of the system's own bar at the foot of the screen. */
  setColor(color: string, light?: boolean): void;
}

export interface LogBridgeModule {
  /** A line for the host app's own log. */
  write(level: LogLevel, text: string): void;
}

export type LogLevel = 'trace' | 'debug' | 'info' | 'log' | 'warn' | 'error';

export interface WiFiStatsModule {
  /** What the phone knows of its Wi-Fi connection, as JSON. */
  getWiFiStats(): Promise<string>;
}

/** Where the phone's media engine and a browser's go ways of their own. */
export interface MediaEngine {
  /** The address by which video views know a stream. */
  getStreamURL(stream: MediaStream): string;
  /** Lets us hear what somebody else says. */
  play(stream: MediaStream): AudioPlayback;
  /** Of a camera, by name; null for none. */
  setVideoEffects(track: MediaStreamTrack, names: readonly string[] | null): void;
}

export interface AudioPlayback {
  /** 1 at first, 0 for silence. */
  setVolume(volume: number): void;
  stop(): void;
}

export interface BackKey {
  /**
   * The handler that came last is asked first; one that answers true has dealt with the press.
   * Returns the function that removes the handler.
   */
  addHandler(handler: () => boolean): () => void;
}

export interface PlatformAppState {
  /** "active" while the app is in the foreground. */
  readonly current: string;
  /** Returns the function that removes the listener. */
  addListener(callback: (state: string) => void): () => void;
}

export interface NetworkMonitor {
  /** Called at once, or as soon as the state is known. Returns the function that removes it. */
  addListener(callback: (state: NetworkState) => void): () => void;
}

export interface NetworkState {
  isConnected: boolean;
  /** "wifi", "cellular" or another kind; "none" without a network. */
  type: string;
  /** What goes over it is paid by its amount. */
  isMetered: boolean;
}

export type PlatformPermission = 'microphone' | 'camera' | 'writeExternalStorage';

/** After "blocked" the system asks the person no more, and only its settings can change it. */
export type PlatformPermissionStatus = 'granted' | 'denied' | 'blocked' | 'unavailable';

export interface PlatformPermissions {
  /** Asks nobody, so Android can't tell "blocked" from "denied" here. */
  check(permission: PlatformPermission): Promise<PlatformPermissionStatus>;
  /** Asks the person, as long as the system lets it. */
  request(permission: PlatformPermission): Promise<PlatformPermissionStatus>;
  /** Opens the app's page in the system's settings. */
  openSettings(): void;
}

/** Drawn by the system, above the app. A tap outside closes it. */
export interface SystemAlert {
  title: string;
  message: string;
  /** Each closes the alert. */
  buttons: { text: string; isPreferred?: boolean; onPress?: () => void }[];
}

export interface FileDownload {
  url: string;
  headers: Record<string, string>;
  /** Where the file goes. */
  path: string;
  signal?: AbortSignal;
  /** Leaves it to the system, which shows it in its notifications and goes on without the app. */
  useDownloadManager?: boolean;
  /** In bytes; what isn't known is -1 or 0. */
  onProgress?: (received: number, total: number) => void;
}

/** Gives the path of the saved file. Whatever is no complete file rejects and leaves none. */
export type DownloadFile = (download: FileDownload) => Promise<string>;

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
  /** The host app's package. */
  getAppId(): string;
  /** As the phone shows it under the host app's icon. */
  getAppName(): string;
  getAppVersion(): string;
  getBuildNumber(): string;
  getSystemName(): string;
  getSystemVersion(): string;
  getBrand(): string;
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
  /** As a form takes it. */
  readPicked(file: PickedFile): Promise<Blob>;
  /** Opens the system's share sheet; ends when the person has chosen or dismissed it. */
  share(path: string): Promise<void>;
}

/** A file that a person chose on the device. */
export interface PickedFile {
  uri: string;
  name: string;
  type: string;
  /** In bytes. */
  size?: number;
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
