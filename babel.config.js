module.exports = api => {
  api.cache(true);
  return {
    presets: ['babel-preset-expo'],
    // Elsewhere the bundler does it.
    env: { test: { plugins: ['@babel/plugin-transform-dynamic-import'] } },
  };
};
