import type { en } from './en';

export type PluralForm = 'one' | 'few' | 'many' | 'other';

/** The keys of the English table. Which plural forms a language has is its own matter. */
type TableLike<Table> = {
  [
    Name in keyof Table as Name extends `${string}_${PluralForm}` ? never : Name
  ]: Table[Name] extends string ? string : TableLike<Table[Name]>;
} & {
  [Name in keyof Table as Name extends `${infer Key}_other` ? `${Key}_other` : never]: string;
} & {
  [
    Name in keyof Table as Name extends `${infer Key}_other`
      ? `${Key}_${Exclude<PluralForm, 'other'>}`
      : never
  ]?: string;
};

export type TextTable = TableLike<typeof en>;
