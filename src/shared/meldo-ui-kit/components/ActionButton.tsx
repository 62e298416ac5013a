/*
 * Draws a pressable with an icon, a text or both, coloured by mode from the current theme. The
 * mode picks a pair: one colour for the icon and the text, one for the plate while pressed. The
 * state prop decides whether presses are taken; loading blocks and fades just as disabled does,
 * with no spinner.
 */
import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import { Pressable, type PressableProps } from 'react-native-gesture-handler';
import { DISABLED_OPACITY } from '../buttons/base';
import { Icon, type IconName } from '../icons';
import { useAppTheme } from '../themes';
import { factor } from '../typography';

/**
 * Style, children and disabled are left out of the pressable's props because the button sets them
 * itself; callers block it through state.
 */
interface Props extends Omit<PressableProps, 'style' | 'children' | 'disabled'> {
  icon?: IconName;
  text?: string;
  mode?: 'neutral' | 'accent' | 'destructive';
  state?: 'default' | 'disabled' | 'loading';
  style?: StyleProp<ViewStyle>;
}

/** The light button without a border, for actions beside the main one. */
export function ActionButton({
  icon,
  text,
  mode = 'neutral',
  state = 'default',
  style,
  ...rest
}: Props) {
  const { ACTIONS, GRAYSCALE } = useAppTheme().CONTROLS;
  const [color, pressedColor] = {
    neutral: [GRAYSCALE.G80, GRAYSCALE.G4] as const,
    accent: [ACTIONS.ACCENT_LIGHT_DEFAULT, ACTIONS.ACCENT_HOVER_BG] as const,
    destructive: [ACTIONS.DESTRUCTIVE_DEFAULT, ACTIONS.DESTRUCTIVE_HOVER_BG] as const,
  }[mode];
  // Any state but default blocks. It is passed on after rest, so rest can't unblock the button,
  // while a role or accessibility state in rest replaces the one set here.
  const isBlocked = state !== 'default';
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ disabled: isBlocked }}
      {...rest}
      disabled={isBlocked}
      style={({ pressed }) => [
        styles.button,
        text ? (icon ? styles.withIconAndText : styles.withText) : undefined,
        pressed && { backgroundColor: pressedColor },
        isBlocked && { opacity: DISABLED_OPACITY },
        style,
      ]}
    >
      {icon && <Icon name={icon} color={color} style={text ? styles.iconBeforeText : undefined} />}
      {text ? <Text style={[factor('buttonLText16Medium'), { color }]}>{text}</Text> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 8,
    borderRadius: 8,
  },
  withText: { paddingHorizontal: 16 },
  withIconAndText: { paddingLeft: 12, paddingRight: 16 },
  iconBeforeText: { marginRight: 4 },
});
