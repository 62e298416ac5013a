import { impactAsync, ImpactFeedbackStyle } from 'expo-haptics';
import { ignoreUnhandledRejection } from '../utilities';

/** A short pulse; a device that can't give one stays still. */
export const triggerHapticFeedback = () => {
  void ignoreUnhandledRejection(impactAsync(ImpactFeedbackStyle.Light));
};
