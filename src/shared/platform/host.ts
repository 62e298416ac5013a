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
  HANG_UP: undefined;
  ENTER_PICTURE_IN_PICTURE: undefined;
  EXIT_PICTURE_IN_PICTURE: undefined;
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
