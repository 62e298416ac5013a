const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

// What builds and tests write must neither wake the watcher nor be bundled again.
const written = ['dist', 'test-results', '.git'].map(
  directory =>
    new RegExp(`^${path.join(__dirname, directory).replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}/`),
);

function forProject(projectRoot) {
  const config = getDefaultConfig(projectRoot);
  config.resolver.assetExts.push('woff2');
  // The crash-report client imports its session replay, 120 KB that are never started.
  config.resolver.resolveRequest = (context, name, platform) =>
    /^@sentry-internal\/replay(-canvas)?$/.test(name)
      ? { type: 'empty' }
      : context.resolveRequest(context, name, platform);
  config.watchFolders = [__dirname];
  config.resolver.blockList = [config.resolver.blockList ?? [], written].flat();
  return config;
}

module.exports = Object.assign(forProject(__dirname), { forProject });
