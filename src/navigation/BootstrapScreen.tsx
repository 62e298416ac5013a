/*
 * Shows a spinner and the joining text in the middle of the safe area. It takes no props and
 * starts nothing itself: RootNavigator puts it up as the first route, and it stays until something
 * else navigates on.
 */
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useTranslation } from '../localization';
import { factor, useAppTheme } from '../shared/meldo-ui-kit';

/** Stands until the module has started up and knows what to ask of the user. */
export function BootstrapScreen() {
  const { t } = useTranslation();
  // One shade serves both the spinner and the text, so they change together with the theme.
  const { G80 } = useAppTheme().CONTROLS.GRAYSCALE;
  return (
    <SafeAreaView style={styles.screen}>
      <ActivityIndicator size="large" color={G80} />
      <Text style={[factor('bodyRegular16'), styles.text, { color: G80 }]}>
        {t('connection_screen.joining_room')}
      </Text>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 16 },
  text: { textAlign: 'center' },
});
