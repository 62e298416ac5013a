import {
  createNavigatorFactory,
  NavigationContainer,
  StackRouter,
  useNavigationBuilder,
} from '@react-navigation/native';
import type {
  DefaultNavigatorOptions,
  EventMapBase,
  NavigationProp,
  ParamListBase,
  StackNavigationState,
} from '@react-navigation/native';
import { create } from 'react-test-renderer';
import { BootstrapRoutes, ConferenceRoutes, NavigationRef } from '.';

/** A stack that draws nothing: what counts is where it stands. */
function PlainNavigator(
  props: DefaultNavigatorOptions<
    ParamListBase,
    string | undefined,
    StackNavigationState<ParamListBase>,
    object,
    EventMapBase,
    NavigationProp<ParamListBase>
  >,
) {
  const { NavigationContent } = useNavigationBuilder(StackRouter, props);
  return <NavigationContent>{null}</NavigationContent>;
}
const Stack = createNavigatorFactory(PlainNavigator)();

const Screen = () => null;

// Drawn as on a phone, where the navigator follows its container a moment later.
beforeAll(() => Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));

test('steps wait for the navigator, also while it is away', async () => {
  const navigation = new NavigationRef();
  const where = () => navigation.current?.getRootState()?.routes.map(route => route.name);
  const tree = (
    <NavigationContainer ref={navigation.bindRef}>
      <Stack.Navigator>
        <Stack.Screen name={BootstrapRoutes.Root} component={Screen} />
        <Stack.Screen name={ConferenceRoutes.Prejoin} component={Screen} />
        <Stack.Screen name={ConferenceRoutes.Kick} component={Screen} />
      </Stack.Navigator>
    </NavigationContainer>
  );

  const early = navigation.navigate(ConferenceRoutes.Prejoin);
  const shell = create(tree);
  await early;
  expect(where()).toEqual(['bootstrap/Root', 'conference/Prejoin']);

  shell.unmount();
  const late = navigation.reset(ConferenceRoutes.Kick);
  const nextShell = create(tree);
  await late;
  expect(where()).toEqual(['conference/Kick']);
  nextShell.unmount();
});
