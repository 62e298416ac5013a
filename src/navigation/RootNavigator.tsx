/*
 * Declares the stack of the module: it opens on the bootstrap route, without an animation, and
 * holds the meeting as its second route. Moving between them is left to code that has the
 * navigation ref.
 */
import { createStackNavigator } from '@react-navigation/stack';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { PlainMeetingScreen } from '../features/plain-meeting/ui/PlainMeetingScreen';
import { BootstrapRoutes, ConferenceRoutes } from '../shared/navigation';
import { BootstrapScreen } from './BootstrapScreen';

const Stack = createStackNavigator();

/**
 * The group in RootNavigator turns gestureEnabled off again for both its screens, so neither can
 * be swiped away. The value here would hold for a screen placed outside that group.
 */
const GLOBAL_OPTIONS: StackNavigationOptions = {
  headerShown: false,
  gestureEnabled: true,
  gestureDirection: 'horizontal',
  // A browser's page would otherwise grow with a tall screen, and its foot be out of sight.
  cardStyle: { flex: 1 },
};

export function RootNavigator() {
  return (
    <Stack.Navigator initialRouteName={BootstrapRoutes.Root} screenOptions={GLOBAL_OPTIONS}>
      <Stack.Group screenOptions={{ gestureEnabled: false }}>
        <Stack.Screen
          name={BootstrapRoutes.Root}
          component={BootstrapScreen}
          options={{ animation: 'none' }}
        />
        <Stack.Screen name={ConferenceRoutes.Root} component={PlainMeetingScreen} />
      </Stack.Group>
    </Stack.Navigator>
  );
}
