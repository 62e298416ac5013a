const transform = { '\\.[jt]sx?$': ['babel-jest', { presets: ['babel-preset-expo'] }] };

module.exports = {
  projects: [
    {
      displayName: 'module',
      clearMocks: true,
      preset: 'jest-expo/android',
      testMatch: ['<rootDir>/src/**/*.test.{ts,tsx}'],
      resolver: 'react-native-worklets/jest/resolver.js',
      setupFiles: ['react-native-gesture-handler/jestSetup', '<rootDir>/jest.setup.ts'],
      // Shipped as modern modules, so they are transformed like our own code.
      transformIgnorePatterns: [
        '/node_modules/(?!((jest-)?react-native|@react-native(-community)?|expo(nent)?|@expo(nent)?/.*|react-navigation|@react-navigation/.*|@sentry/react-native|native-base|react-redux|immer|@reduxjs|redux-persist|@livekit|standard-navigation|strophe\\.js)/?)',
      ],
    },
    {
      displayName: 'node',
      testEnvironment: 'node',
      transform,
      testMatch: ['<rootDir>/{vantro-client,contract,local-service}/**/*.test.ts'],
      transformIgnorePatterns: ['/node_modules/(?!(strophe\\.js|ltx)/)'],
    },
  ],
};
