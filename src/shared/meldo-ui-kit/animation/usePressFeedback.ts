/*
 * Turns press events and an active flag into an animated background. One progress value mixes two
 * colours, and the colours are animated too, so a press and a change of theme can blend at the
 * same time. The caller attaches the style and both handlers, and may use the raw progress to move
 * other things in step.
 */
import { useCallback, useEffect } from 'react';
import {
  Easing,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

const fade = { duration: 200, easing: Easing.out(Easing.ease) };

interface PressFeedback {
  background: string;
  pressedBackground: string;
  isActive?: boolean;
}

/** A background that follows the finger: 0 at rest, 1 pressed or held active. */
export function usePressFeedback({
  background,
  pressedBackground,
  isActive = false,
}: PressFeedback) {
  const restingProgress = isActive ? 1 : 0;
  const pressProgress = useSharedValue(restingProgress);
  // The props serve only as starting values here; later changes arrive through the effects below.
  const animatedBackground = useSharedValue(background);
  const animatedPressedBackground = useSharedValue(pressedBackground);

  useEffect(() => {
    pressProgress.value = withTiming(restingProgress, fade);
  }, [pressProgress, restingProgress]);
  useEffect(() => {
    animatedBackground.value = withTiming(background, fade);
  }, [animatedBackground, background]);
  useEffect(() => {
    animatedPressedBackground.value = withTiming(pressedBackground, fade);
  }, [animatedPressedBackground, pressedBackground]);

  // At progress 0 the result is the resting colour, at 1 the pressed one, and at 0.5 the midpoint
  // of the two.
  const backgroundStyle = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(
      pressProgress.value,
      [0, 1],
      [animatedBackground.value, animatedPressedBackground.value],
    ),
  }));

  const handlePressIn = useCallback(() => {
    pressProgress.value = withTiming(1, fade);
  }, [pressProgress]);
  // Goes back to the resting value and not simply to 0, so an active button stays at 1 when the
  // finger lifts.
  const handlePressOut = useCallback(() => {
    pressProgress.value = withTiming(restingProgress, fade);
  }, [pressProgress, restingProgress]);

  return { pressProgress, backgroundStyle, handlePressIn, handlePressOut };
}
