import type { en } from './texts/en';
import type { PluralForm } from './texts/table';

type WithoutForm<Path> = Path extends `${infer Key}_${PluralForm}` ? Key : Path;

/** Every text's path with its placeholders, as in `['lonely_meeting.copy_link_button', never]`. */
type Leaves<Table, Prefix extends string = ''> = {
  [Name in keyof Table & string]: Table[Name] extends string
    ? [`${Prefix}${Name}`, PlaceholdersOf<Table[Name]>]
    : Leaves<Table[Name], `${Prefix}${Name}.`>;
}[keyof Table & string];

type PlaceholdersOf<Text> = Text extends `${string}{{${infer Name}}}${infer Rest}`
  ? Name | PlaceholdersOf<Rest>
  : never;

// A text with plural forms is chosen by the count, whether it shows the number or not.
type Placeholders = {
  [Leaf in Leaves<typeof en> as WithoutForm<Leaf[0]>]:
    Leaf[1] | (Leaf[0] extends WithoutForm<Leaf[0]> ? never : 'count');
};

export type TextKey = keyof Placeholders;

/** A text that is complete as it stands: what lists of options name their entries with. */
export type PlainTextKey = {
  [Key in TextKey]: [Placeholders[Key]] extends [never] ? Key : never;
}[TextKey];

/** An absent value leaves its place in the text empty. */
type Values<Key extends TextKey> = [Placeholders[Key]] extends [never]
  ? []
  : [Record<Placeholders[Key], string | number | undefined>];

export type Translate = <Key extends TextKey>(key: Key, ...values: Values<Key>) => string;
