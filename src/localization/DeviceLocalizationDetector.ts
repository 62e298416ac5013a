import { deviceLocales } from '../shared/platform';

/** What the person set on the device, read afresh on every call. */
export class DeviceLocalizationDetector {
  static getLocales() {
    return deviceLocales();
  }

  static getCurrentLanguageCode(): string {
    return deviceLocales()[0]?.languageCode ?? '';
  }

  static getCurrentCountryCode(): string {
    return deviceLocales()[0]?.countryCode ?? '';
  }

  static getPriorityLanguageTag(): string {
    return deviceLocales()[0]?.languageTag ?? '';
  }
}
