/*
 * Renders buttons to check that the state decides whether a press gets through, that the counter
 * is hidden or capped, and that a caller's style can't change the fill.
 */
import { fireEvent, render, screen, within } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { triggerHapticFeedback } from '../../device';
import { MdButton, MdToolbarButton } from '.';

// Jest lifts this call above the imports, so the button receives the mock. The rest of the module
// stays real.
jest.mock('../../device', () => ({
  ...jest.requireActual('../../device'),
  triggerHapticFeedback: jest.fn(),
}));

const press = () => fireEvent.press(screen.getByRole('button'));

// The toolbar button has haptics on by default, so one number fits both mocks. The haptic mock is
// shared by the rows, and its calls must be cleared between them for the counts to hold.
test.each([
  ['default', 1],
  ['active', 1],
  ['disabled', 0],
  ['loading', 0],
] as const)('in the state %s a press counts %p times', (state, times) => {
  const onPress = jest.fn();
  render(<MdToolbarButton state={state} iconName="mediaStates/aMicro" onPress={onPress} />);
  press();
  expect(onPress).toHaveBeenCalledTimes(times);
  expect(triggerHapticFeedback).toHaveBeenCalledTimes(times);
});

test.each([
  [undefined, null],
  [0, null],
  [1, '1'],
  [99, '99'],
  [100, '99+'],
])('%p unread messages read %p', (counter, text) => {
  render(<MdToolbarButton iconName="communication/aMessage" counter={counter} />);
  const bubble = screen.queryByTestId('bubble-element');
  if (text === null) expect(bubble).toBeNull();
  else within(bubble!).getByText(text);
});

test('a caller places a button but does not paint it', () => {
  render(<MdButton text="Join" style={{ marginTop: 7, backgroundColor: 'red' }} />);
  const style = StyleSheet.flatten(screen.getByRole('button').props.style);
  // The margin is the caller's; 48 and 20 are the height and the text-only side padding of the
  // regular size, which is the default.
  expect(style).toMatchObject({ marginTop: 7, height: 48, paddingHorizontal: 20 });
  expect(style.backgroundColor).not.toBe('red');
});
