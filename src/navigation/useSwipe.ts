/*
 * Builds a fling gesture for one direction and keeps it while the direction and the callback stay
 * the same; runOnJS lets the callback be an ordinary function.
 */
import { useMemo } from 'react';
import { type Directions, Gesture } from 'react-native-gesture-handler';

export const useSwipe = (direction: Directions, onSwipe: () => void) =>
  useMemo(
    () => Gesture.Fling().direction(direction).runOnJS(true).onStart(onSwipe),
    [direction, onSwipe],
  );
