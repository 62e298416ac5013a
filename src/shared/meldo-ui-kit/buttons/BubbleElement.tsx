/*
 * Draws a short text, such as a count, in a pill. The height is also the least width, so a short
 * text sits in a circle and a longer one widens it. Colours that the caller leaves out come from
 * the theme.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useAppTheme } from '../themes';
import { type FontStyleName, factor } from '../typography';

interface Props {
  textString?: string;
  bubbleHeight?: number;
  bubbleBackgroundColor?: string;
  bubbleTextColor?: string;
  fontStyle?: FontStyleName;
  /** Places, borders and dims the bubble; its shape and fill are its own. */
  containerStyle?: StyleProp<ViewStyle>;
}

export function BubbleElement({
  textString,
  bubbleHeight = 20,
  bubbleBackgroundColor,
  bubbleTextColor,
  fontStyle = 'captionSCounter12Bold',
  containerStyle,
}: Props) {
  const { CONTROLS } = useAppTheme();
  // The caller's style comes first in the list, so the shape, height and fill after it win. What
  // they don't set, such as position, border or opacity, takes effect.
  return (
    <View
      testID="bubble-element"
      style={[
        containerStyle,
        styles.pill,
        {
          height: bubbleHeight,
          minWidth: bubbleHeight,
          backgroundColor: bubbleBackgroundColor || CONTROLS.ACCENTS.RED,
        },
      ]}
    >
      <Text
        style={[
          styles.text,
          factor(fontStyle),
          { color: bubbleTextColor || CONTROLS.CONST.GRAY_CLOUD },
        ]}
      >
        {textString}
      </Text>
    </View>
  );
}

/**
 * A radius of 100 rounds the ends fully up to a height of 200. Touches pass through to what lies
 * beneath.
 */
const styles = StyleSheet.create({
  pill: {
    borderRadius: 100,
    paddingHorizontal: 5,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  text: { textAlign: 'center' },
});
