/*
 * Fills the screen after a drawing failure with two ways on: a close button that tells the host
 * through its native module, and a retry button. The retry itself belongs to the caller:
 * wrapWithSentry passes the error boundary's reset here, which draws the failed interface anew.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useTranslation } from '../localization';
import { Button, ButtonTypes, DarkTheme, factor, Icon } from '../shared/meldo-ui-kit';
import { hostModules } from '../shared/platform';

/**
 * Read once from the fixed dark theme and not through useAppTheme: this screen stands in place of
 * the wrapped app, outside whatever that app would have provided.
 */
const { CONTROLS, CORE } = DarkTheme;

/** Relies on nothing of the app, since anything of it may have failed. */
export function FatalErrorFallback({ onRetryPress }: { onRetryPress: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={styles.screen}>
      <Pressable
        testID="Close"
        accessibilityRole="button"
        style={styles.close}
        onPress={() => hostModules.ExternalApiModule.sendReadyToClose()}
      >
        <Icon name="signs/aClose" size={24} color={CONTROLS.GRAYSCALE.G80} />
      </Pressable>
      <Text style={[factor('headerMedium20'), styles.text]}>{t('fatal_error_screen.title')}</Text>
      <Button
        type={ButtonTypes.Main}
        text={t('fatal_error_screen.retry_button')}
        onPress={onRetryPress}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 24,
    padding: 24,
    backgroundColor: CORE.Z_INDEX.Z0_BG,
  },
  close: { position: 'absolute', top: 16, left: 16, padding: 8 },
  text: { color: CONTROLS.GRAYSCALE.G80, textAlign: 'center' },
});
