import { useEffect } from 'react';
import {
  Easing,
  type WithTimingConfig,
  cancelAnimation,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

/** A value that runs from 0 to 1 again and again for as long as the component is shown. */
export function useLoop({
  duration,
  easing = Easing.inOut(Easing.quad),
}: Pick<WithTimingConfig, 'duration' | 'easing'>) {
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.value = withRepeat(withTiming(1, { duration, easing }), -1);
    return () => cancelAnimation(progress);
  }, [progress, duration, easing]);
  return progress;
}
