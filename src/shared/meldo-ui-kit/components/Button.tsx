/*
 * Draws a touchable with an optional icon, text and extra element, in looks chosen by type. Two
 * switch functions turn the type and the current theme into styles for the plate and for the
 * label; without a type neither is called, so the plate gets no background and the text no colour
 * from the theme. Loading lays a spinner over the button and hides the text, but presses are
 * stopped by disabled, not by the type.
 */
import type { ReactNode } from 'react';
import {
  ActivityIndicator,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  TouchableOpacity,
  type TouchableOpacityProps,
  View,
  type ViewStyle,
} from 'react-native';
import { Icon, type IconName } from '../icons';
import { type AppTheme, useAppTheme } from '../themes';
import { factor } from '../typography';
import { ButtonTypes } from './ButtonTypes';

/**
 * Shared by the loading and the disabled look. Both set opacity in one style list, so a button
 * that is both gets 0.6, not 0.36.
 */
const DIMMED_OPACITY = 0.6;

/**
 * Has no default case: under strict checks the compiler rejects a new button type until it gets a
 * background here.
 */
function getButtonBackgroundColor(type: ButtonTypes, { CONTROLS }: AppTheme): ViewStyle {
  switch (type) {
    case ButtonTypes.Default:
      return { backgroundColor: CONTROLS.ACTIONS.NEUTRAL_DEFAULT };
    case ButtonTypes.Main:
      return { backgroundColor: CONTROLS.ACTIONS.ACCENT_DEFAULT };
    case ButtonTypes.Disable:
      return { backgroundColor: CONTROLS.ACTIONS.DESTRUCTIVE_DEFAULT };
    case ButtonTypes.Loading:
      return { backgroundColor: CONTROLS.ACTIONS.ACCENT_DEFAULT, opacity: DIMMED_OPACITY };
  }
}

function getButtonTextColor(type: ButtonTypes, { CONTROLS }: AppTheme): TextStyle {
  switch (type) {
    case ButtonTypes.Default:
      return { color: CONTROLS.GRAYSCALE.G80 };
    case ButtonTypes.Main:
    case ButtonTypes.Disable:
      return { color: CONTROLS.CONST.GRAY_CLOUD };
    case ButtonTypes.Loading:
      // The label keeps its place, so the button keeps its size below the spinner.
      return { opacity: 0 };
  }
}

interface Props {
  text?: string;
  type?: ButtonTypes;
  onPress?: () => void;
  disabled?: boolean;
  iconName?: IconName;
  iconSize?: number;
  isWideButton?: boolean;
  multiline?: boolean;
  additionalElement?: ReactNode;
  /**
   * Zero counts as a width; only undefined leaves the size to the content and the layout.
   */
  width?: number;
  containerStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  /**
   * Spread after the button's own props, so an onPress, disabled or style in here replaces the
   * button's; a style replaces the whole list, not parts of it.
   */
  touchableProps?: TouchableOpacityProps;
  testID?: string;
}

/** The plain text button of sheets, placeholders and cards. */
export function Button({
  text,
  type,
  onPress,
  disabled = false,
  iconName,
  iconSize = 24,
  isWideButton = false,
  multiline = false,
  additionalElement,
  width,
  containerStyle,
  textStyle,
  touchableProps,
  testID = 'Button',
}: Props) {
  const theme = useAppTheme();
  return (
    <TouchableOpacity
      testID={testID}
      accessibilityRole="button"
      onPress={onPress}
      disabled={disabled}
      style={[
        width !== undefined && { width },
        type && getButtonBackgroundColor(type, theme),
        styles.base,
        isWideButton && styles.wide,
        containerStyle,
        disabled && styles.disabled,
      ]}
      {...touchableProps}
    >
      {type === ButtonTypes.Loading && (
        <View style={styles.spinner}>
          <ActivityIndicator size="small" color={theme.CONTROLS.CONST.GRAY_CLOUD} />
        </View>
      )}
      {iconName && (
        <Icon name={iconName} size={iconSize} style={text ? styles.iconBeforeText : undefined} />
      )}
      {text ? (
        <Text
          numberOfLines={multiline ? undefined : 1}
          style={[
            factor('bodySMedium'),
            styles.text,
            type && getButtonTextColor(type, theme),
            textStyle,
          ]}
        >
          {text}
        </Text>
      ) : null}
      {additionalElement}
    </TouchableOpacity>
  );
}

const styles = StyleSheet.create({
  base: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderRadius: 8,
  },
  wide: { flexGrow: 1 },
  disabled: { opacity: DIMMED_OPACITY },
  spinner: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    zIndex: 1,
  },
  iconBeforeText: { marginRight: 8 },
  text: { textAlign: 'center', flexShrink: 1 },
});
