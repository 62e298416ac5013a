import { Linking, PermissionsAndroid } from 'react-native';
import type { PlatformPermissions } from './types';

const names = {
  microphone: PermissionsAndroid.PERMISSIONS.RECORD_AUDIO,
  camera: PermissionsAndroid.PERMISSIONS.CAMERA,
  writeExternalStorage: PermissionsAndroid.PERMISSIONS.WRITE_EXTERNAL_STORAGE,
} as const;

const answers = { granted: 'granted', denied: 'denied', never_ask_again: 'blocked' } as const;

export const permissions: PlatformPermissions = {
  check: async permission =>
    (await PermissionsAndroid.check(names[permission])) ? 'granted' : 'denied',
  request: async permission => answers[await PermissionsAndroid.request(names[permission])],
  openSettings: () => void Linking.openSettings(),
};
