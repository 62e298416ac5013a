/*
 * Checks the choice of language, plural forms, placeholders and the redrawing of an open screen.
 * The device's locales are mocked, and speak sets them and then applies the host's wish, so each
 * test names the language it starts from.
 */
import { Text } from 'react-native';
import { act, render, screen } from '@testing-library/react-native';
import dayjs from 'dayjs';
import { initTranslations, LocalizationManager, pluralize, t, useTranslation } from '.';

/**
 * The mock hands out this very array, so tests change its contents and never replace it.
 */
const mockDevice: { languageCode: string }[] = [];
jest.mock('expo-localization', () => ({ getLocales: () => mockDevice }));

const speak = async (device: string | undefined, host?: string) => {
  // Without a device language the array ends up empty, as if the device reported no locale.
  mockDevice.splice(0, 1, ...(device ? [{ languageCode: device }] : []));
  await new LocalizationManager().changeLanguage(host);
};

beforeAll(() => {
  initTranslations();
});

test('texts are there as soon as the start was called', () => {
  expect(t('shared.actions.done')).toBe('Done');
});

test.each([
  ['de', 'ru', 'Fertig', 'März'],
  [undefined, 'ru', 'Готово', 'март'],
  ['', 'es', 'Listo', 'marzo'],
  ['EN-us', 'ru', 'Done', 'March'],
  ['pt_BR', 'ru', 'Concluído', 'março'],
  ['zh-Hans-CN', 'ru', '完成', '三月'],
  ['english', 'ru', 'Готово', 'март'],
  ['fr', 'ru', 'Done', 'March'],
  [undefined, undefined, 'Done', 'March'],
])('host %p on a device in %p: %s, %s', async (host, device, done, month) => {
  // Starting from Russian shows that rows expecting English really switched to it.
  await speak('ru');
  await speak(device, host);
  expect([t('shared.actions.done'), dayjs('2025-03-05').format('MMMM')]).toEqual([done, month]);
});

test.each([
  ['ru', 21, '21 участник'],
  ['ru', 3, '3 участника'],
  ['ru', 112, '112 участников'],
  ['pt', 0, '0 participante'],
  ['zh', 1, '1 位参会者'],
  ['fr', 0, '0 participants'],
  ['', 1, '1 participant'],
])('%p counts %p people as %s', async (language, count, text) => {
  await speak(language);
  expect(t('shared.participants', { count })).toBe(text);
});

test('a name stands in the text as its owner wrote it', async () => {
  await speak('en');
  // Each piece would mean something to a text engine: a replacement pattern, a placeholder, markup
  // and a nested text. All must come out unchanged.
  const name = '$& {{count}} <b> $t(shared.actions.done)';
  expect(t('legacy.screenshareDisplayName', { name })).toBe(`${name}'s screen`);
  expect(t('legacy.screenshareDisplayName', { name: undefined })).toBe("'s screen");
});

test('an open screen changes its language at once', async () => {
  const Screen = () => <Text>{useTranslation().t('shared.actions.done')}</Text>;
  await speak('en');
  render(<Screen />);
  // Not awaited: the screen has to follow without further help.
  act(() => void new LocalizationManager().changeLanguage('de'));
  expect(screen.getByText('Fertig')).toBeTruthy();
});

// The sign is dropped, so -3 counts as 3; a fraction takes "few"; 12 lies in the range from 5 to
// 19, and 25 ends in 5, so both take "many".
test.each([
  [21, 'one'],
  [-3, 'few'],
  [1.5, 'few'],
  [12, 'many'],
  [25, 'many'],
])('%p goes with the form for %s', (n, form) => {
  expect(pluralize(['one', 'few', 'many'], n)).toBe(form);
});
