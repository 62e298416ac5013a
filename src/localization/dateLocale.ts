import dayjs from 'dayjs';
import de from 'dayjs/locale/de';
import es from 'dayjs/locale/es';
import pt from 'dayjs/locale/pt';
import ru from 'dayjs/locale/ru';
import zh from 'dayjs/locale/zh';

const locales: Record<string, ILocale> = { de, es, pt, ru, zh };

/** A language without names of its own has the English ones, like its texts. */
export function setDateLocale(code: string) {
  dayjs.locale(locales[code.toLowerCase()] ?? 'en');
}
