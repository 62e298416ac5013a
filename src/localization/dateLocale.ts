import dayjs from 'dayjs';
import 'dayjs/locale/de';
import 'dayjs/locale/es';
import 'dayjs/locale/pt';
import 'dayjs/locale/ru';
import 'dayjs/locale/zh';

export function setDateLocale(code: string) {
  const locale = code.toLowerCase();
  // For a language that it doesn't know the library silently keeps the one before.
  if (dayjs.locale(locale) !== locale) dayjs.locale('en');
}
