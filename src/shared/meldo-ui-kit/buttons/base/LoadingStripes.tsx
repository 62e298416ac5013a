/*
 * Covers its parent with slanting stripes that drift without a visible jump. A large turned square
 * is centred in an overlay that clips it, and the stack inside slides by one period per loop.
 * Linear easing keeps the speed even across the seam.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle } from 'react-native-reanimated';
import { useLoop } from '../../animation';

const SQUARE = 400;
const STRIPE = 10;
const PERIOD = 2 * STRIPE;
/**
 * 21 stripes and 20 gaps of 10 make 410. Slid up by the full 20, the stack ends at 390, and the
 * last 10 of the square's 400 fall where a gap belongs, so no stripe is missed.
 */
const stripes = Array.from({ length: 21 }, (_, index) => index);

export function LoadingStripes({ color }: { color: string }) {
  const progress = useLoop({ duration: 1600, easing: Easing.linear });
  const drift = useAnimatedStyle(() => ({
    transform: [{ translateY: -PERIOD * progress.value }],
  }));
  return (
    <View style={styles.overlay}>
      <View style={styles.square}>
        <Animated.View style={[styles.stack, drift]}>
          {stripes.map(index => (
            <View key={index} style={[styles.stripe, { backgroundColor: color }]} />
          ))}
        </Animated.View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  square: { width: SQUARE, height: SQUARE, transform: [{ rotate: '-45deg' }] },
  stack: { gap: STRIPE },
  stripe: { width: SQUARE, height: STRIPE },
});
