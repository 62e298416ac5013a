import type { ComponentType, PropsWithChildren } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { factor, useAppTheme } from '../../src/shared/meldo-ui-kit';

export interface Section {
  title: string;
  Content: ComponentType;
}

/** A captioned row of variants of one component. */
export function Specimen({ name, children }: PropsWithChildren<{ name: string }>) {
  const { CORE } = useAppTheme();
  return (
    <View style={styles.specimen}>
      <Text style={[factor('bodyRegular12'), { color: CORE.GRAYSCALE.G60 }]}>{name}</Text>
      <View style={styles.row}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  specimen: { gap: 8 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 16 },
});
