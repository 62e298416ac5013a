/*
 * Sets a white icon on a round plate in the theme's accent colour.
 */
import { StyleSheet, View, type ViewProps } from 'react-native';
import { Icon, type IconName } from '../icons';
import { useAppTheme } from '../themes';

/** A small round plate over the corner of an avatar. */
export function Badge({ icon, style, ...rest }: ViewProps & { icon: IconName }) {
  const { CORE } = useAppTheme();
  const color = CORE.THEME.ACCENT;
  return (
    <View {...rest} style={[styles.plate, { backgroundColor: color, borderColor: color }, style]}>
      <Icon name={icon} size={16} color={CORE.CONST.WHITE} />
    </View>
  );
}

/**
 * The plate is 16 + 2 × 2 + 2 × 1.5 = 23 wide, so a radius of 11 makes it look round.
 */
const styles = StyleSheet.create({
  plate: { padding: 2, borderWidth: 1.5, borderRadius: 11, alignSelf: 'flex-start' },
});
