export { DeviceLocalizationDetector } from './DeviceLocalizationDetector';
export { isSupportedLanguage, type SupportedLanguage } from './languages';
export { LocalizationManager } from './LocalizationManager';
export { pluralize } from './pluralize';
export type { PlainTextKey, TextKey, Translate } from './textKeys';
export { initTranslations, t, useTranslation } from './translations';
