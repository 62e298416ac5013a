/*
 * Sets up what surrounds the screens: the system bars, the safe area, the gesture root and the
 * navigation container, which reports its state to the logger. Both hosts follow the container as
 * siblings, so they are drawn over it and stay mounted while screens change. They must stay inside
 * the gesture root, since their swipes are detected there.
 */
import { DefaultTheme, NavigationContainer } from '@react-navigation/native';
import { StatusBar, StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { useDependency } from '../shared/container';
import { useAppTheme } from '../shared/meldo-ui-kit';
import { NavigationBarAndroid } from '../shared/meldo-ui-kit/navigation';
import { NavigationRef } from '../shared/navigation';
import { useNavigationLogger } from '../shared/reporting';
import { NotificationsHost } from './NotificationsHost';
import { RootNavigator } from './RootNavigator';
import { SnackbarHost } from './SnackbarHost';

/** The frame of all screens. */
export function Navigation() {
  const navigationRef = useDependency(NavigationRef);
  const logger = useNavigationLogger(navigationRef.ref);
  // Goes to Android's bar, the root view and the container's theme alike; without the last, the
  // light background of DefaultTheme would show behind the screens.
  const background = useAppTheme().CORE.Z_INDEX.Z0_BG;
  return (
    <>
      <StatusBar barStyle="light-content" />
      <NavigationBarAndroid color={background} />
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        <GestureHandlerRootView
          testID="Root"
          style={[styles.root, { backgroundColor: background }]}
        >
          <NavigationContainer
            ref={navigationRef.bindRef}
            theme={{ ...DefaultTheme, colors: { ...DefaultTheme.colors, background } }}
            onReady={() => {
              // Runs once the container has its first navigator mounted. The logger comes first,
              // so that it is ready before anything that marking the ref as ready may set off.
              logger.onReady();
              navigationRef.markAsReady();
            }}
            onStateChange={logger.onStateChange}
            documentTitle={{ enabled: false }}
          >
            <RootNavigator />
          </NavigationContainer>
          <SnackbarHost />
          <NotificationsHost />
        </GestureHandlerRootView>
      </SafeAreaProvider>
    </>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 } });
