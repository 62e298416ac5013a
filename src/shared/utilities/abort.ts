import { errorHasName } from './errorHasName';

export function createAbortError(message = 'Aborted'): Error {
  const error = new Error(message);
  error.name = 'AbortError';
  return error;
}

/** True for every way in which a wait is given up: our own error, a signal's, a cancelled listener's. */
export function isAbortError(error: unknown): boolean {
  return errorHasName(error, 'AbortError') || errorHasName(error, 'TaskAbortError');
}

/** Settles as the promise does, or rejects with the abort error once the signal aborts. */
export function raceWithAbort<T>(promise: PromiseLike<T>, signal: AbortSignal): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const onAbort = () => reject(createAbortError());
    if (signal.aborted) onAbort();
    signal.addEventListener('abort', onAbort);
    promise.then(resolve, reject).then(() => signal.removeEventListener('abort', onAbort));
  });
}

/** For a promise that nobody may be waiting for when it fails. Gives the same promise back. */
export function ignoreUnhandledRejection<T>(promise: Promise<T>): Promise<T> {
  promise.catch(() => undefined);
  return promise;
}
