/*
 * Drives the wrapper through a whole failure: the component throws, the fallback appears, closing
 * reaches the host, and a retry brings the component back with its props.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { initTranslations } from '../localization';
import { hostModules } from '../shared/platform';
import { wrapWithSentry } from './wrapWithSentry';

test('an interface that fails to draw leaves a way back and a way out', async () => {
  // The fallback is found by its English texts, so these have to be loaded before it is drawn.
  await initTranslations();
  // React logs errors that a boundary catches; this keeps the expected one out of the test's
  // output.
  jest.spyOn(console, 'error').mockImplementation();
  const close = jest.spyOn(hostModules.ExternalApiModule, 'sendReadyToClose').mockImplementation();
  let isBroken = true;
  const Meeting = wrapWithSentry(({ room }: { room: string }) => {
    if (isBroken) throw new Error('no such tile');
    return <Text>{room}</Text>;
  });

  render(<Meeting room="demo" />);
  expect(screen.getByText('An error occurred')).toBeOnTheScreen();
  fireEvent.press(screen.getByTestId('Close'));
  expect(close).toHaveBeenCalledTimes(1);

  // Must change before the press, as the reset draws the component at once and it would throw
  // again.
  isBroken = false;
  fireEvent.press(screen.getByText('Refresh'));
  expect(screen.getByText('demo')).toBeOnTheScreen();
});
