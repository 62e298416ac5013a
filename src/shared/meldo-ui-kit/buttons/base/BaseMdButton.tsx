/*
 * Draws a pressable button with an icon, a text or both, and holds what the variants share. A
 * variant supplies four colours, and the size table supplies the measures for the layout that icon
 * and text call for. One press progress drives both the background of the outer view and the scale
 * of the inner one. The state decides whether presses count, which colour the button rests in, and
 * whether it is dimmed or striped.
 */
import type { ReactNode } from 'react';
import {
  type GestureResponderEvent,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  Text,
  type ViewStyle,
} from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { triggerHapticFeedback } from '../../../device';
import { usePressFeedback } from '../../animation';
import { Icon, type IconName } from '../../icons';
import { factor } from '../../typography';
import { LoadingStripes } from './LoadingStripes';
import {
  type ButtonSize,
  DISABLED_OPACITY,
  ICON_SIZE,
  LOADING_OPACITY,
  SIZE_STYLES,
} from './sizes';

/**
 * Animated styles need a component wrapped by Reanimated. It is wrapped once at module level,
 * since a new component type on each render would remount the button.
 */
const AnimatedPressable = Animated.createAnimatedComponent(Pressable);
const PRESSED_SCALE = 0.95;

// Browsers would wait for 50 ms, in case the touch becomes a scroll; phones have no such prop.
const answerAtOnce = { delayPressIn: 0 };

export type ButtonState = 'default' | 'active' | 'disabled' | 'loading';

/** What a variant computes from the theme; a caller can't override it. */
export interface ButtonAppearance {
  background: string;
  /**
   * Also the resting fill of a button in the active state.
   */
  pressedBackground: string;
  foreground: string;
  /**
   * Seen only while loading.
   */
  stripeColor: string;
}

/**
 * The disabled prop is left out because state decides it, and children because the contents come
 * from icon and text.
 */
export interface MdButtonBaseProps extends Omit<PressableProps, 'style' | 'children' | 'disabled'> {
  iconName?: IconName;
  /** Draws the icon in place of `iconName`. */
  renderIcon?: (icon: { size: number; color: string }) => ReactNode;
  text?: string;
  size?: ButtonSize;
  state?: ButtonState;
  /** Stretches across the parent. */
  wide?: boolean;
  hapticFeedback?: boolean;
  scaleOnPress?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function BaseMdButton({
  onPress,
  iconName,
  renderIcon,
  text,
  size = 'regular',
  state = 'default',
  wide = false,
  hapticFeedback = false,
  scaleOnPress = false,
  style,
  background,
  pressedBackground,
  foreground,
  stripeColor,
  ...rest
}: MdButtonBaseProps & ButtonAppearance) {
  // Loading blocks presses just as disabled does, so neither haptics nor the caller's handler
  // runs.
  const isPressable = state === 'default' || state === 'active';
  const hasIcon = Boolean(renderIcon ?? iconName);
  // The layout picks the padding: beside an icon the side is narrower than beside text. An empty
  // text counts as none.
  const layout = text ? (hasIcon ? 'iconAndText' : 'textOnly') : 'iconOnly';
  const sizeStyles = SIZE_STYLES[size];
  const iconSize = ICON_SIZE[size];

  const { pressProgress, backgroundStyle, handlePressIn, handlePressOut } = usePressFeedback({
    background,
    pressedBackground,
    isActive: state === 'active',
  });
  // Only the contents shrink, not the filled surface. Halfway through a press the scale is 1 -
  // 0.05 * 0.5 = 0.975; an active button rests at 0.95 if scaling is on.
  const contentStyle = useAnimatedStyle(() => ({
    transform: [{ scale: scaleOnPress ? 1 + (PRESSED_SCALE - 1) * pressProgress.value : 1 }],
  }));

  // The haptic answer comes first, so work in the caller's handler doesn't delay it.
  const handlePress = (event: GestureResponderEvent) => {
    if (hapticFeedback) triggerHapticFeedback();
    onPress?.(event);
  };

  // The order carries rules. Props after the rest win over the caller's, so the press-in and
  // press-out handlers belong to the feedback. In the style list the caller may change placement
  // and measures, but the animated background after it keeps the fill, and the opacity of the
  // state has the last word.
  return (
    <AnimatedPressable
      {...rest}
      {...answerAtOnce}
      onPress={handlePress}
      onPressIn={handlePressIn}
      onPressOut={handlePressOut}
      disabled={!isPressable}
      accessibilityRole="button"
      accessibilityState={{ disabled: state === 'disabled', busy: state === 'loading' }}
      style={[
        styles.container,
        sizeStyles.base,
        sizeStyles[layout],
        wide && styles.wide,
        style,
        backgroundStyle,
        state === 'disabled' && styles.disabled,
        state === 'loading' && styles.loading,
      ]}
    >
      <Animated.View style={[styles.inner, sizeStyles.inner, contentStyle]}>
        {renderIcon
          ? renderIcon({ size: iconSize, color: foreground })
          : iconName && <Icon name={iconName} size={iconSize} color={foreground} />}
        {text ? (
          <Text
            numberOfLines={1}
            style={[factor(sizeStyles.text), styles.text, { color: foreground }]}
          >
            {text}
          </Text>
        ) : null}
      </Animated.View>
      {state === 'loading' && <LoadingStripes color={stripeColor} />}
    </AnimatedPressable>
  );
}

/**
 * Clipping keeps the loading stripes within the rounded corners. The inner maxWidth and the text's
 * flexShrink make a long text shorten inside the button instead of pushing past its edge.
 */
const styles = StyleSheet.create({
  container: {
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'flex-start',
    overflow: 'hidden',
  },
  wide: { alignSelf: 'stretch' },
  inner: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  text: { flexShrink: 1 },
  disabled: { opacity: DISABLED_OPACITY },
  loading: { opacity: LOADING_OPACITY },
});
