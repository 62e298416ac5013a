/*
 * Spins a ring with a brighter arc on it, one looped animation value driving the rotation of the
 * whole drawing.
 */
import Animated, { Easing, useAnimatedStyle } from 'react-native-reanimated';
import Svg, { Circle, Path } from 'react-native-svg';
import { useLoop } from '../animation';
import { DarkTheme } from '../themes';

/**
 * Read once from the dark theme when the module loads, so the colours don't follow the current
 * theme.
 */
const { ACCENT, ACCENT_BG } = DarkTheme.CORE.THEME;

export function Loader({ size, width = 1 }: { size: number; width?: number }) {
  const turn = useLoop({ duration: 900, easing: Easing.linear });
  const rotation = useAnimatedStyle(() => ({ transform: [{ rotate: `${360 * turn.value}deg` }] }));
  return (
    <Animated.View style={[{ width: size, height: size }, rotation]}>
      <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" strokeWidth={width}>
        <Circle cx={12} cy={12} r={9} stroke={ACCENT_BG} />
        <Path
          d="M12 3a9 9 0 0 1 8.56 11.78"
          stroke={ACCENT}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Svg>
    </Animated.View>
  );
}
