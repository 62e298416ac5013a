export { createAbortError, ignoreUnhandledRejection, isAbortError, raceWithAbort } from './abort';
export { calculateRetryDelay } from './calculateRetryDelay';
export { compareVersion } from './compareVersion';
export {
  compareDates,
  diffInSeconds,
  formatDate,
  formatRelativeDate,
  getDaysDiff,
  getEndOfCurrentDay,
  getStartOfPreviousDay,
  isDateGone,
  isValidDate,
} from './dates';
export type { DateValue } from './dates';
export { debounce, throttle } from './callRate';
export { Deferred } from './Deferred';
export { delay, isTimeoutError, promiseWithTimeout, TimeoutError } from './timing';
export { generateUniqueId } from './generateUniqueId';
export { isNotEmpty } from './isNotEmpty';
export { Lock, withLock } from './Lock';
export { reuseEqualParts } from './reuseEqualParts';
export { sanitizeFileName } from './sanitizeFileName';
export { TypedEventEmitter } from './TypedEventEmitter';
