// Set-up that every test of the module shares.
jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);

// The animation engine asks it for the system's wish for less motion.
globalThis.matchMedia ??= () => ({ matches: false }) as MediaQueryList;
