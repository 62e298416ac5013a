const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

// What builds and tests write must neither wake the watcher nor be bundled again.
const written = ['dist', 'test-results', '.git'].map(
  directory =>
    new RegExp(`^${path.join(__dirname, directory).replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}/`),
);

// Metro compiles the build's settings into the files that read them and keeps those files, so
// other settings need another cache. The bundle's own id changes with every build: it is set
// where the bundle starts, and nothing is compiled again for it.
const { EXPO_PUBLIC_BUNDLE_BUILD_ID: buildId = '', ...environment } = process.env;
const settings = Object.entries(environment).filter(
  ([name]) => name.startsWith('EXPO_PUBLIC_') && name !== 'EXPO_PUBLIC_PROJECT_ROOT',
);

function forProject(projectRoot) {
  const config = getDefaultConfig(projectRoot);
  config.resolver.assetExts.push('woff2');
  // The crash-report client imports its session replay, 120 KB that are never started.
  config.resolver.resolveRequest = (context, name, platform) =>
    /^@sentry-internal\/replay(-canvas)?$/.test(name)
      ? { type: 'empty' }
      : context.resolveRequest(context, name, platform);
  // Russian texts are three times as long in ASCII.
  config.transformer.minifierConfig.output.ascii_only = false;
  config.cacheVersion = JSON.stringify(settings.sort());
  const { getRunModuleStatement } = config.serializer;
  config.serializer.getRunModuleStatement = (...module) =>
    `globalThis.BUNDLE_BUILD_ID=${JSON.stringify(buildId)};${getRunModuleStatement(...module)}`;
  config.watchFolders = [__dirname];
  config.resolver.blockList = [config.resolver.blockList ?? [], written].flat();
  return config;
}

module.exports = Object.assign(forProject(__dirname), { forProject });
