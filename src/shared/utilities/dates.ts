import dayjs from 'dayjs';
import type { OpUnitType } from 'dayjs';

/** A date, milliseconds since the epoch, or an ISO text as the server sends it. */
export type DateValue = Date | number | string;

/** The pattern's month and weekday names come in the interface language. */
export function formatDate(date: DateValue, pattern: string): string {
  return dayjs(date).format(pattern);
}

export function isValidDate(date: DateValue | null | undefined): date is DateValue {
  return date != null && dayjs(date).isValid();
}

/** Negative, zero or positive as the first date lies before, in or after the second one's `unit`. */
export function compareDates(first: DateValue, second: DateValue, unit: OpUnitType): number {
  return dayjs(first).startOf(unit).diff(dayjs(second).startOf(unit));
}

/** Whole days from now to the date, negative for a date in the past. */
export function getDaysDiff(date: DateValue): number {
  return dayjs(date).diff(undefined, 'day');
}

export function isDateGone(date: DateValue): boolean {
  return dayjs(date).isBefore();
}

/** Whole seconds from the first moment to the second, negative when the second lies earlier. */
export function diffInSeconds(first: DateValue, second: DateValue): number {
  return dayjs(second).diff(first, 'second');
}

export function getStartOfPreviousDay(): Date {
  return dayjs().subtract(1, 'day').startOf('day').toDate();
}

export function getEndOfCurrentDay(): Date {
  return dayjs().endOf('day').toDate();
}

/** A short text for lists: just now, the time of today, yesterday, or the day. */
export function formatRelativeDate(
  date: DateValue,
  { nowLabel, yesterdayLabel }: { nowLabel: string; yesterdayLabel: string },
): string {
  const moment = dayjs(date);
  const now = dayjs();
  if (Math.abs(now.diff(moment, 'second')) < 60) return nowLabel;
  if (moment.isSame(now, 'day')) return moment.format('HH:mm');
  if (moment.isSame(getStartOfPreviousDay(), 'day')) return yesterdayLabel;
  return moment.format('DD.MM.YYYY');
}
