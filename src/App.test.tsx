/*
 * Renders the whole App with its real container and store, and replaces just the safe area, the
 * app state listener and the native call that closes the meeting. One test takes it through a
 * start in German, a change of properties and an unmount, and checks at the end that the listener
 * was released.
 */
import { act, render, screen, waitFor } from '@testing-library/react-native';
import { App } from './App';
import { initTranslations, t } from './localization';
import { hostModules, platformAppState } from './shared/platform';
import { delay } from './shared/utilities';

jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
);

const url = { serverURL: 'https://meldo.test', sessionToken: 'token', room: 'demo' };
const english = 'Are you ready to join?';
const question = () => t('prejoin_screen.room_name_default_title');
/**
 * Gives work that the unmount set off 20 ms to run, since a check that something was not called
 * proves nothing before that.
 */
const settle = () => act(() => delay(20));

beforeAll(() => initTranslations());

test('starts up to the question to join, follows the language, and leaves nothing behind', async () => {
  const stopFollowing = jest.fn();
  const follow = jest.spyOn(platformAppState, 'addListener').mockReturnValue(stopFollowing);
  const close = jest.spyOn(hostModules.ExternalApiModule, 'sendReadyToClose').mockImplementation();

  const { rerender, unmount } = render(<App url={url} language="de" />);
  // Translations arrive later, so question() is read anew at each try until its text is no longer
  // the English one.
  await waitFor(() => expect(question()).not.toBe(english));
  expect(await screen.findByText(question())).toBeOnTheScreen();

  rerender(<App url={{ ...url, room: 'other' }} language="en" />);
  expect(await screen.findByText(english)).toBeOnTheScreen();
  expect(follow).toHaveBeenCalledTimes(1);

  unmount();
  await settle();
  expect(stopFollowing).toHaveBeenCalledTimes(1);
  expect(close).not.toHaveBeenCalled();
});
