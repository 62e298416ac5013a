/*
 * Gives the base button a toolbar look and pins a bubble to its corner when there is something to
 * count. Colour and toggled choose the look, but a blocked state hides the toggled one. The button
 * is built first and returned bare without a count, so the wrapper exists only together with the
 * bubble.
 */
import { StyleSheet, View } from 'react-native';
import { type AppTheme, useAppTheme } from '../themes';
import { BubbleElement } from './BubbleElement';
import {
  BaseMdButton,
  type ButtonAppearance,
  DISABLED_OPACITY,
  LOADING_OPACITY,
  type MdButtonBaseProps,
} from './base';

const COUNTER_HEIGHT = 24;
const COUNTER_FONT = 'captionLCounter16Bold';
/**
 * The highest number shown in full: 99 reads 99, and 100 reads 99+.
 */
const MAX_COUNTER = 99;

type Color = 'neutral' | 'attention' | 'destructive';

function getAppearance(
  { CONTROLS, CONFERENCE_TOOLBAR }: AppTheme,
  color: Color,
  toggled: boolean,
): ButtonAppearance {
  const stripeColor = CONTROLS.GRAYSCALE.G8;
  // The destructive and attention looks are settled first, so toggled makes a difference only to a
  // neutral button.
  if (color === 'destructive') {
    return {
      background: CONTROLS.ACTIONS.DESTRUCTIVE_DEFAULT,
      pressedBackground: CONTROLS.ACTIONS.DESTRUCTIVE_ACTIVE,
      foreground: CONFERENCE_TOOLBAR.GRAY_SOLID,
      stripeColor,
    };
  }
  if (color === 'attention') {
    return {
      background: CONFERENCE_TOOLBAR.ATTENTION_DEFAULT,
      pressedBackground: CONFERENCE_TOOLBAR.ATTENTION_PRESSED,
      foreground: CONTROLS.ACTIONS.DESTRUCTIVE_DEFAULT,
      stripeColor,
    };
  }
  return toggled
    ? {
        background: CONFERENCE_TOOLBAR.ACCENT_DEFAULT,
        pressedBackground: CONFERENCE_TOOLBAR.ACCENT_PRESSED,
        foreground: CONFERENCE_TOOLBAR.ACCENT_LIGHT,
        stripeColor,
      }
    : {
        background: CONFERENCE_TOOLBAR.NEUTRAL_DEFAULT,
        pressedBackground: CONFERENCE_TOOLBAR.NEUTRAL_PRESSED,
        foreground: CONFERENCE_TOOLBAR.GRAY_SOLID,
        stripeColor,
      };
}

interface Props extends MdButtonBaseProps {
  color?: Color;
  /** Shows that what the button controls is on. */
  toggled?: boolean;
  counter?: number;
}

/** The large button of the conference toolbar. */
export function MdToolbarButton({
  color = 'neutral',
  toggled = false,
  counter,
  size = 'large',
  state = 'default',
  hapticFeedback = true,
  scaleOnPress = true,
  ...rest
}: Props) {
  const theme = useAppTheme();
  // A toggled button goes back to its plain look while loading or disabled. The active state does
  // not count as blocked.
  const isBlocked = state === 'loading' || state === 'disabled';
  const button = (
    <BaseMdButton
      {...rest}
      size={size}
      state={state}
      hapticFeedback={hapticFeedback}
      scaleOnPress={scaleOnPress}
      {...getAppearance(theme, color, toggled && !isBlocked)}
    />
  );
  // Undefined, 0 and negative counts give no bubble.
  if (!counter || counter < 1) return button;
  // The bubble is a sibling of the button because the button clips what sticks out of it. It
  // therefore doesn't inherit the button's opacity and has to be dimmed with the same constants.
  // Its border in the background colour sets it apart from the button.
  return (
    <View style={styles.withCounter}>
      {button}
      <BubbleElement
        textString={counter > MAX_COUNTER ? `${MAX_COUNTER}+` : String(counter)}
        bubbleHeight={COUNTER_HEIGHT}
        bubbleBackgroundColor={theme.CONTROLS.ACTIONS.ACCENT_DEFAULT}
        fontStyle={COUNTER_FONT}
        containerStyle={[
          styles.counter,
          { borderColor: theme.CORE.Z_INDEX.Z0_BG },
          state === 'disabled' && { opacity: DISABLED_OPACITY },
          state === 'loading' && { opacity: LOADING_OPACITY },
        ]}
      />
    </View>
  );
}

/**
 * Without flex-start the wrapper could stretch across its parent, and the counter, which is placed
 * from the wrapper's top right corner, would drift away from the button.
 */
const styles = StyleSheet.create({
  withCounter: { alignSelf: 'flex-start' },
  counter: { position: 'absolute', top: -3, right: -4, zIndex: 1, borderWidth: 2 },
});
