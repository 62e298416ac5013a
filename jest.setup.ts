// Set-up that every test of the module shares.
jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);

jest.mock('@react-native-community/netinfo', () =>
  jest.requireActual('@react-native-community/netinfo/jest/netinfo-mock'),
);

// It complains without its native half.
jest.mock('react-native-blob-util', () => ({ config: jest.fn(), fetch: jest.fn() }));

// Neither does the phone's media engine load without it.
jest.mock('@livekit/react-native-webrtc', () => ({
  registerGlobals: jest.fn(),
  RTCView: 'RTCView',
}));

// The phone's crash-report client keeps a timer running from its import on, and a run never ends.
jest.mock('@sentry/react-native', () => ({
  init: (settings: object) => jest.requireActual('@sentry/browser').init(settings),
  wrap: (component: unknown) => component,
}));

// There is no loudspeaker: its sounds load, and never end.
jest.mock('expo-audio', () => ({
  setAudioModeAsync: async () => undefined,
  createAudioPlayer: () => ({
    addListener: () => ({ remove() {} }),
    seekTo: async () => undefined,
    play() {},
    remove() {},
  }),
}));

// The animation engine asks it for the system's wish for less motion.
globalThis.matchMedia ??= () => ({ matches: false }) as MediaQueryList;

// There is no service to reach; a test that talks to one brings a socket of its own.
globalThis.WebSocket ??= class {
  close() {}
} as unknown as typeof WebSocket;

// A conference needs a media engine; a test says itself what happens in one.
jest.mock('./vantro-client', () => jest.requireActual('./src/testing/playedLibrary'));
