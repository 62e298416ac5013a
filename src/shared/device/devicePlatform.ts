import { deviceInfo } from '../platform';

// The module is shipped for Android, and a browser plays an Android phone.
export const platformIsAndroid = () => true;
export const platformIsIOS = () => false;

export const isAndroidApi29OrLower = () => deviceInfo.apiLevel <= 29;
export const isAndroidApi29OrHigher = () => deviceInfo.apiLevel >= 29;
export const isAndroidApi36OrHigher = () => deviceInfo.apiLevel >= 36;
