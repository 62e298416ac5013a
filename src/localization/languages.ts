/*
 * Gathers the texts of each language under one namespace and names the languages supported. A new
 * language needs an entry in both the list and the resources.
 */
import { de } from './texts/de';
import { en } from './texts/en';
import { es } from './texts/es';
import { pt } from './texts/pt';
import { ru } from './texts/ru';
import { zh } from './texts/zh';

export const SUPPORTED_LANGUAGE_LIST = ['ru', 'en', 'pt', 'de', 'zh', 'es'] as const;
export type SupportedLanguage = (typeof SUPPORTED_LANGUAGE_LIST)[number];

export const DEFAULT_LANGUAGE = 'en';
export const DEFAULT_NS = 'translation';

export const RESOURCES = {
  de: { [DEFAULT_NS]: de },
  en: { [DEFAULT_NS]: en },
  es: { [DEFAULT_NS]: es },
  pt: { [DEFAULT_NS]: pt },
  ru: { [DEFAULT_NS]: ru },
  zh: { [DEFAULT_NS]: zh },
};

/**
 * Matches exactly: "en" passes, "EN" and "en-US" do not.
 */
export const isSupportedLanguage = (value: unknown): value is SupportedLanguage =>
  SUPPORTED_LANGUAGE_LIST.some(code => code === value);
