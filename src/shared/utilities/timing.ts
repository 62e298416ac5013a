import { createAbortError } from './abort';
import { errorHasName } from './errorHasName';

/** Rejects with the abort error when the signal aborts first. */
export function delay(ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) {
      reject(createAbortError());
      return;
    }
    const onAbort = () => {
      clearTimeout(timer);
      reject(createAbortError());
    };
    const timer = setTimeout(() => {
      signal?.removeEventListener('abort', onAbort);
      resolve();
    }, ms);
    signal?.addEventListener('abort', onAbort);
  });
}

export class TimeoutError extends Error {
  override name = 'TimeoutError';
}

export function isTimeoutError(error: unknown): boolean {
  return errorHasName(error, 'TimeoutError');
}

/** Settles as the promise does, or rejects with a `TimeoutError`; the work itself goes on. */
export function promiseWithTimeout<T>(promise: PromiseLike<T>, ms: number): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const timer = setTimeout(() => reject(new TimeoutError(`Timed out after ${ms} ms`)), ms);
    promise.then(resolve, reject).then(() => clearTimeout(timer));
  });
}
