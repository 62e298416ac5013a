import { getLocales } from 'expo-localization';

export interface DeviceLocale {
  languageCode: string;
  countryCode: string | undefined;
  languageTag: string;
}

/** The languages that the person set on the device, the preferred one first. */
export const deviceLocales = (): DeviceLocale[] =>
  getLocales().map(({ languageCode, languageRegionCode, languageTag }) => ({
    languageCode: languageCode ?? '',
    countryCode: languageRegionCode ?? undefined,
    languageTag,
  }));
