/*
 * Swells its children to one and a half times their size and back, in beats of 1.5 seconds.
 */
import type { PropsWithChildren } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useLoop } from './useLoop';

export function PulseAnimation({
  children,
  style,
}: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) {
  const progress = useLoop({ duration: 1500 });
  // Both ends of the range give a scale of 1, so the loop's jump from 1 to 0 can't be seen. A
  // progress of 0.25 gives 1.25.
  const pulse = useAnimatedStyle(() => ({
    transform: [{ scale: interpolate(progress.value, [0, 0.5, 1], [1, 1.5, 1]) }],
  }));
  // The pulse comes last and replaces a transform in the caller's style.
  return <Animated.View style={[style, pulse]}>{children}</Animated.View>;
}
