import type { HostCall, HostPage, HostState, Reading } from '../src/shared/platform/hostPage';
import type {
  HostEvents,
  PlatformPermission,
  PlatformPermissionStatus,
} from '../src/shared/platform/types';
import { TypedEventEmitter } from '../src/shared/utilities/TypedEventEmitter';
import { askForPermission, openSettings, showAlert } from './systemDialogs';

const MAX_LOG_LINES = 5000;

type PlayedPart = Pick<HostPage, 'start' | 'takeScriptAnew'> & {
  /** The module is ready to close. */
  close(url: string | undefined): void;
};

/** `window.host`: answers as the phone and the host app would, and keeps what it was asked. */
export function playHost(
  person: string,
  language: string | undefined,
  { start, takeScriptAnew, close }: PlayedPart,
): HostPage {
  let state: HostState = {
    appState: 'active',
    language,
    batteryLevel: 0.8,
    batteryState: 'unplugged',
    lowPowerMode: false,
    brightness: 0.5,
    brightnessMode: 1,
    screenOn: true,
    thermalState: 'nominal',
    usedMemory: 250_000_000,
    isOnline: navigator.onLine,
    networkType: 'wifi',
    isMetered: false,
    microphonePermission: 'granted',
    cameraPermission: 'granted',
    scriptUpdate: 'none',
    failing: [],
  };
  const changed = new TypedEventEmitter<{ state: Readonly<HostState> }>();
  const events = new TypedEventEmitter<HostEvents>();
  const calls: HostCall[] = [];
  const log: string[] = [];

  function set(changes: Partial<HostState>) {
    state = { ...state, ...changes };
    changed.emit('state', state);
  }

  const permissionOf = (permission: PlatformPermission) =>
    // The phone's Android asks for no permission to write files.
    permission === 'writeExternalStorage' ? 'granted' : state[`${permission}Permission`];

  async function request(permission: PlatformPermission): Promise<PlatformPermissionStatus> {
    const answer = permissionOf(permission);
    if (answer !== 'ask') return answer;
    if (!(await askForPermission(permission))) return 'denied';
    host.change({ [`${permission}Permission`]: 'granted' });
    return 'granted';
  }

  /** The same module, but its calls are kept. */
  function kept<Module extends object>(module: string, operations: Module): Module {
    const keeping = Object.entries(operations).map(([operation, answer]) => [
      operation,
      (...args: unknown[]) => {
        calls.push({ name: `${module}.${operation}`, arguments: args, at: Date.now() });
        changed.emit('state', state);
        return answer(...args);
      },
    ]);
    return Object.fromEntries(keeping);
  }

  async function read<Value>(reading: Reading, value: Value) {
    if (state.failing.includes(reading)) throw new Error(`The phone can't read its ${reading}`);
    return value;
  }

  const host: HostPage = {
    person,
    calls,
    log,
    playedSounds: [],
    files: new Map(),
    get state() {
      return state;
    },
    change(changes) {
      // A person gives and takes permissions outside the app.
      const leavesApp = state.appState === 'active' && isAboutPermissions(changes);
      if (leavesApp) set({ appState: 'background' });
      set(leavesApp ? { appState: 'active', ...changes } : changes);
    },
    onChange: listener => changed.addEventListener('state', listener),
    emit: events.emit.bind(events),
    start,
    takeScriptAnew,

    modules: {
      ExternalApiModule: kept('ExternalApiModule', {
        sendReadyToClose: close,
        addListener: events.addEventListener.bind(events),
      }),
      AppInfoModule: kept('AppInfoModule', { getSoundsPath: () => '/sounds/' }),
      BrightnessInfoModule: kept('BrightnessInfoModule', {
        getBrightness: () => read('brightness', state.brightness),
        getMode: () => read('brightness', state.brightnessMode),
      }),
      ThermalStateModule: kept('ThermalStateModule', {
        getThermalState: () => read('thermalState', state.thermalState),
      }),
      ScreenStateModule: kept('ScreenStateModule', {
        getIsInteractive: () => read('screen', state.screenOn),
      }),
      // A browser has no such bar: the calls can be looked up.
      NavigationBarModule: kept('NavigationBarModule', { setColor() {} }),
      LogBridgeModule: {
        write(level, text) {
          if (log.push(`${level} ${text}`) > MAX_LOG_LINES) log.shift();
        },
      },
    },
    deviceInfo: kept('deviceInfo', {
      getPowerState: () => {
        const { batteryLevel, batteryState, lowPowerMode } = state;
        return read('battery', { batteryLevel, batteryState, lowPowerMode });
      },
      getBrightness: () => read('brightness', state.brightness),
      getUsedMemory: () => read('memory', state.usedMemory),
      getAppId: () => 'com.meldo.meeting',
      getAppName: () => 'Meldo',
      getAppVersion: () => '1.0.0',
      getBuildNumber: () => '1',
      getSystemName: () => 'Android',
      getSystemVersion: () => '14',
      getBrand: () => 'Meldo',
      getModel: () => 'Browser',
      getDeviceName: async () => `${person}'s phone`,
    }),
    scriptUpdates: kept('scriptUpdates', {
      find: () =>
        read('scriptUpdate', state.scriptUpdate === 'none' ? undefined : { label: 'next' }),
      install: () => read('scriptUpdate', state.scriptUpdate === 'offered'),
    }),
    ...kept('system', { showAlert }),
    permissions: kept('permissions', {
      check: async permission => (permissionOf(permission) === 'granted' ? 'granted' : 'denied'),
      request,
      openSettings: () => openSettings(host),
    }),
  };
  return host;
}

const isAboutPermissions = (changes: Partial<HostState>) =>
  'microphonePermission' in changes || 'cameraPermission' in changes;
