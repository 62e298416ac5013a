/*
 * Decides the interface language and applies it to texts and dates together. A usable code from
 * the host is kept as the forced one; without it the device's language is read at each sync.
 */
import i18next from 'i18next';
import { setDateLocale } from './dateLocale';
import { DeviceLocalizationDetector } from './DeviceLocalizationDetector';
import { normalizeLangCode } from './normalizeLangCode';

/** The interface speaks the language that the host asks for, otherwise the device's. */
export class LocalizationManager {
  forcedLanguageCode: string | undefined;

  /**
   * An empty code counts as none, just like null.
   */
  changeLanguage(code?: string | null) {
    return code ? this.setLanguage(code) : this.resetLanguage();
  }

  setLanguage(code: string) {
    this.forcedLanguageCode = normalizeLangCode(code);
    return this.syncLanguage();
  }

  resetLanguage() {
    this.forcedLanguageCode = undefined;
    return this.syncLanguage();
  }

  async syncLanguage() {
    // A code such as "english" normalises to undefined, so the device decides here too.
    const code = this.forcedLanguageCode ?? this.getDeviceLanguageCode();
    setDateLocale(code);
    await i18next.changeLanguage(code);
  }

  getDeviceLanguageCode() {
    return DeviceLocalizationDetector.getCurrentLanguageCode();
  }
}
