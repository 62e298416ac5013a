export { copyText, triggerHapticFeedback } from '../platform';
export {
  isAndroidApi29OrHigher,
  isAndroidApi29OrLower,
  isAndroidApi36OrHigher,
  platformIsAndroid,
  platformIsIOS,
} from './devicePlatform';
