import i18next from 'i18next';
import { initReactI18next, useTranslation as useEngine } from 'react-i18next';
import { DeviceLocalizationDetector } from './DeviceLocalizationDetector';
import { DEFAULT_LANGUAGE, DEFAULT_NS, RESOURCES } from './languages';
import { providePluralRules } from './pluralRules';
import type { Translate } from './textKeys';

/** From here on texts are there: nobody has to wait for the promise. */
export function initTranslations() {
  providePluralRules();
  return i18next.use(initReactI18next).init({
    lng: DeviceLocalizationDetector.getCurrentLanguageCode(),
    fallbackLng: DEFAULT_LANGUAGE,
    ns: DEFAULT_NS,
    defaultNS: DEFAULT_NS,
    resources: RESOURCES,
    initAsync: false,
    nsSeparator: false,
    interpolation: { escapeValue: false },
    react: { useSuspense: false },
    returnEmptyString: false,
    returnNull: false,
  });
}

/** For code outside screens: the text stays in the language it was made in. */
export const t: Translate = (key, ...[values]) => i18next.t(key, { ...values });

/** For screens, which draw their texts anew when the language changes. */
export const useTranslation = () => useEngine() as unknown as { t: Translate };
