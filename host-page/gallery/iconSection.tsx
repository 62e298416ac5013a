/*
 * Shows each icon of the kit with its name, at 16, at its default size and at 36. The names are
 * the keys of `iconComponents`, so a new icon appears without a change here.
 */
import { StyleSheet, Text, View } from 'react-native';
import {
  Icon,
  type IconName,
  factor,
  iconComponents,
  useAppTheme,
} from '../../src/shared/meldo-ui-kit';
import type { Section } from './section';

function Icons() {
  const { CORE } = useAppTheme();
  return (
    <View style={styles.grid}>
      {(Object.keys(iconComponents) as IconName[]).map(name => (
        <View key={name} style={styles.cell}>
          <View style={styles.sizes}>
            <Icon name={name} size={16} />
            <Icon name={name} />
            <Icon name={name} size={36} />
          </View>
          <Text
            numberOfLines={2}
            style={[factor('bodyRegular12'), styles.name, { color: CORE.GRAYSCALE.G60 }]}
          >
            {name}
          </Text>
        </View>
      ))}
    </View>
  );
}

/**
 * The fixed width of a cell keeps the columns in line; a longer name wraps and is cut after two
 * lines.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 16 },
  cell: { width: 112, alignItems: 'center', gap: 4 },
  sizes: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { textAlign: 'center' },
});

export const iconSection: Section = { title: 'Icons', Content: Icons };
