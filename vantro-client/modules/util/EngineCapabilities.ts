type EngineName = 'chrome' | 'electron' | 'firefox' | 'react-native' | 'safari' | 'unknown';

/** The first that matches: Chromium says that it is Safari too. */
const engines: [EngineName, RegExp][] = [
  ['electron', /\bElectron\/(\d+)/],
  ['firefox', /\bFirefox\/(\d+)/],
  ['chrome', /\b(?:Headless)?Chrom(?:e|ium)\/(\d+)/],
  ['safari', /\bVersion\/(\d+).*\bSafari\//],
];

/**
 * What the engine that we run in can do.
 *
 * The module is an Android phone's wherever it runs, so the questions about the device say "phone"
 * in a browser too. All others look at the engine as it is.
 */
export class EngineCapabilities {
  private readonly name: EngineName = 'unknown';
  private readonly version: number = NaN;
  private readonly userAgent: string;

  constructor(navigator: Partial<Navigator> | undefined = globalThis.navigator) {
    this.userAgent = navigator?.userAgent ?? '';
    if (navigator?.product === 'ReactNative') {
      this.name = 'react-native';
      return;
    }
    for (const [name, pattern] of engines) {
      const match = pattern.exec(this.userAgent);
      if (match) {
        this.name = name;
        this.version = Number(match[1]);
        return;
      }
    }
  }

  isNativeMobileApp(): boolean {
    return true;
  }

  isMobileDevice(): boolean {
    return true;
  }

  getName(): string {
    return this.name;
  }

  isChromiumBased(): boolean {
    return this.name === 'chrome' || this.name === 'electron';
  }

  isElectron(): boolean {
    return this.name === 'electron';
  }

  isFirefox(): boolean {
    return this.name === 'firefox';
  }

  isSafari(): boolean {
    return this.name === 'safari';
  }

  isIosBrowser(): boolean {
    return this.name !== 'react-native' && /\b(iPhone|iPad|iPod)\b/.test(this.userAgent);
  }

  /** Where the version isn't known, every comparison is false. */
  isVersionGreaterThan(version: number): boolean {
    return this.version > version;
  }

  isVersionLessThan(version: number): boolean {
    return this.version < version;
  }

  isEngineVersionGreaterThan(version: number): boolean {
    const chromium = /\bChrom(?:e|ium)\/(\d+)/.exec(this.userAgent);
    return (chromium ? Number(chromium[1]) : this.version) > version;
  }

  supportsGetDisplayMedia(): boolean {
    return typeof globalThis.navigator?.mediaDevices?.getDisplayMedia === 'function';
  }

  /** https://w3c.github.io/webrtc-encoded-transform/ in the form that Chromium had first. */
  supportsInsertableStreams(): boolean {
    return (
      typeof RTCRtpSender !== 'undefined' &&
      'createEncodedStreams' in (RTCRtpSender.prototype ?? {})
    );
  }

  supportsPerformanceObserver(): boolean {
    return (
      typeof PerformanceObserver !== 'undefined' &&
      (PerformanceObserver.supportedEntryTypes ?? []).includes('longtask')
    );
  }

  supportsVADDetection(): boolean {
    return typeof AudioContext !== 'undefined';
  }

  /**
   * A browser keeps the camera's light on while a track is only disabled, so a muted camera has to
   * go altogether. The phone's engine stops the camera itself.
   */
  doesVideoMuteByStreamRemove(): boolean {
    return this.isChromiumBased() || this.isSafari();
  }
}

export const browser = new EngineCapabilities();
