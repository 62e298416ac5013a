import { RESOURCES, SUPPORTED_LANGUAGE_LIST } from '../languages';

// The compiler sees to it that all tables have the English keys, and that the code asks for no
// other. What it can't see is what stands in the texts.

type Table = { [name: string]: string | Table };

const pluralForm = /_(one|few|many|other)$/;

function textsOf(table: Table, path = ''): [key: string, text: string][] {
  return Object.entries(table).flatMap(([name, content]) =>
    typeof content === 'string'
      ? [[`${path}${name}`, content] as [string, string]]
      : textsOf(content, `${path}${name}.`),
  );
}

const placeholdersIn = (text: string) => text.match(/{{\w+}}/g)?.sort() ?? [];

const english = new Map(textsOf(RESOURCES.en.translation));
const pluralKeys = new Set(
  [...english.keys()].filter(key => pluralForm.test(key)).map(key => key.replace(pluralForm, '')),
);

test.each(SUPPORTED_LANGUAGE_LIST)('%s: every text is whole', language => {
  const texts = new Map(textsOf(RESOURCES[language].translation));

  const withOtherPlaceholders = [...texts].filter(([key, text]) => {
    const original = english.get(key) ?? english.get(key.replace(pluralForm, '_other')) ?? '';
    return placeholdersIn(text).join() !== placeholdersIn(original).join();
  });
  expect(withOtherPlaceholders).toEqual([]);
  expect([...texts].filter(([, text]) => !text || text !== text.trim())).toEqual([]);

  const rules = new Intl.PluralRules(language);
  const forms = new Set(Array.from({ length: 200 }, (_, count) => rules.select(count)));
  const missingForms = [...pluralKeys]
    .flatMap(key => [...forms].map(form => `${key}_${form}`))
    .filter(key => !texts.has(key));
  expect(missingForms).toEqual([]);

  // The meeting's chat is created under this name, and its check takes no other letters.
  expect(texts.get('messenger_room.creation.default_title')).toMatch(/^[A-Za-zА-яЁё ]+{{date}}$/);
});
