module.exports = api => {
  // Browsers have one thread: the code that phones send to theirs for animations would be dead weight.
  const isBrowser = api.caller(caller => caller?.platform === 'web');
  const workletsPlugin = [
    'react-native-worklets/plugin',
    { omitNativeOnlyData: true, substituteWebPlatformChecks: true },
  ];
  return {
    presets: [['babel-preset-expo', isBrowser ? { worklets: false } : {}]],
    plugins: isBrowser ? [workletsPlugin] : [],
    // Elsewhere the bundler does it.
    env: { test: { plugins: ['@babel/plugin-transform-dynamic-import'] } },
  };
};
