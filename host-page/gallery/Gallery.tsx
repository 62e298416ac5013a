/*
 * Shows the parts of the UI kit on one scrolling page, under a chosen theme and text size. Both
 * settings, and the choice of a single section, are read from the address; the two buttons write
 * their change back to it, so a reload or a copied address shows the same page. The providers
 * around the page give the parts what they would find in the app: safe area, gestures, server
 * address and theme.
 */
import { type PropsWithChildren, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { AppLocationContext } from '../../src/shared/device';
import {
  DarkTheme,
  LightTheme,
  MdActionButton,
  ThemeProvider,
  factor,
  useAppTheme,
} from '../../src/shared/meldo-ui-kit';
import { avatarSection } from './avatarSection';
import { buttonSection } from './buttonSection';
import { iconSection } from './iconSection';
import { noticeSection } from './noticeSection';
import type { Section } from './section';
import { smallPartsSection } from './smallPartsSection';
import { textSection } from './textSection';

/**
 * In the order of the page. A title serves as React key and as the value of `section` in the
 * address, so no two may be alike.
 */
const sections: Section[] = [
  buttonSection,
  smallPartsSection,
  avatarSection,
  noticeSection,
  textSection,
  iconSection,
];

/**
 * Made once outside the component, so that a render doesn't hand the context a new object and draw
 * its readers again.
 */
const appLocation = { serverURL: window.location.origin };

/**
 * Like `useState`, but starting from the address. The cast checks nothing: `?look=blue` comes
 * through as 'blue', and since it isn't 'dark', the light theme is drawn.
 */
function useSetting<Value extends string>(name: string, fallback: Value) {
  const [value, setValue] = useState(
    () => (new URLSearchParams(window.location.search).get(name) ?? fallback) as Value,
  );
  const change = (next: Value) => {
    // Starts from the address as it is now, so changing `look` keeps `texts=large`.
    const address = new URL(window.location.href);
    address.searchParams.set(name, next);
    // Neither reloads the page nor adds a step to the browser's history.
    window.history.replaceState(null, '', address);
    setValue(next);
  };
  return [value, change] as const;
}

/** Draws every text at twice its size, as a phone with large letters does. */
function useLargeTexts(isLarge: boolean) {
  useEffect(() => {
    if (!isLarge) return;
    const style = document.createElement('style');
    // Only the outermost texts are matched. Zoom multiplies, so a text within a text would
    // otherwise be drawn at four times its size.
    style.textContent = '[dir="auto"]:not([dir="auto"] *) { zoom: 2 }';
    document.head.append(style);
    return () => style.remove();
  }, [isLarge]);
}

export function Gallery() {
  const [look, setLook] = useSetting<'dark' | 'light'>('look', 'dark');
  const [texts, setTexts] = useSetting<'normal' | 'large'>('texts', 'normal');
  // Has no button, only the address: `?section=icons` leaves the icons, in capitals or not. Empty
  // means no filter, and an unknown title leaves just the settings.
  const [only] = useSetting<string>('section', '');
  useLargeTexts(texts === 'large');
  return (
    <SafeAreaProvider>
      <GestureHandlerRootView>
        <AppLocationContext.Provider value={appLocation}>
          <ThemeProvider value={look === 'dark' ? DarkTheme : LightTheme}>
            <Page>
              <View style={styles.settings}>
                <MdActionButton
                  size="small"
                  iconName={look === 'dark' ? 'nature/aLight' : 'nature/aDark'}
                  text={look === 'dark' ? 'Light' : 'Dark'}
                  onPress={() => setLook(look === 'dark' ? 'light' : 'dark')}
                />
                <MdActionButton
                  size="small"
                  iconName="text/aTextFormat"
                  text={texts === 'large' ? 'Normal texts' : 'Large texts'}
                  onPress={() => setTexts(texts === 'large' ? 'normal' : 'large')}
                />
              </View>
              {sections
                .filter(({ title }) => !only || title.toLowerCase() === only.toLowerCase())
                .map(({ title, Content }) => (
                  <View key={title} style={styles.section}>
                    <Title>{title}</Title>
                    <Content />
                  </View>
                ))}
            </Page>
          </ThemeProvider>
        </AppLocationContext.Provider>
      </GestureHandlerRootView>
    </SafeAreaProvider>
  );
}

/**
 * A component of its own because it reads the theme: `Gallery` supplies the provider and so stands
 * outside it.
 */
function Page({ children }: PropsWithChildren) {
  const { CORE } = useAppTheme();
  return (
    <ScrollView style={{ backgroundColor: CORE.Z_INDEX.Z0_BG }} contentContainerStyle={styles.page}>
      {children}
    </ScrollView>
  );
}

function Title({ children }: PropsWithChildren) {
  const { CORE } = useAppTheme();
  return <Text style={[factor('headerMedium22'), { color: CORE.GRAYSCALE.G100 }]}>{children}</Text>;
}

const styles = StyleSheet.create({
  page: { padding: 24, gap: 40 },
  settings: { flexDirection: 'row', gap: 8 },
  section: { gap: 16 },
});
