import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { useAppTheme } from '../themes';

/** The plate around one indicator of the conference's top bar. */
export function Island({ children }: PropsWithChildren) {
  const { CORE } = useAppTheme();
  return (
    <View style={{ borderRadius: 10, backgroundColor: CORE.THEME.NEUTRAL_BG }}>{children}</View>
  );
}
