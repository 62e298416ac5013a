import { en } from './texts/en';

export const SUPPORTED_LANGUAGE_LIST = ['ru', 'en', 'pt', 'de', 'zh', 'es'] as const;
export type SupportedLanguage = (typeof SUPPORTED_LANGUAGE_LIST)[number];

export const DEFAULT_LANGUAGE = 'en';
export const DEFAULT_NS = 'translation';

export const RESOURCES = {
  en: { [DEFAULT_NS]: en },
};

export const isSupportedLanguage = (value: unknown): value is SupportedLanguage =>
  SUPPORTED_LANGUAGE_LIST.some(code => code === value);
