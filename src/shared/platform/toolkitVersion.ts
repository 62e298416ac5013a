import { Platform } from 'react-native';

const { major, minor, patch, prerelease } = Platform.constants.reactNativeVersion;

/** React Native's, as in "0.86.3" or "0.87.0-rc.1". */
export const toolkitVersion = [`${major}.${minor}.${patch}`, prerelease].filter(Boolean).join('-');
