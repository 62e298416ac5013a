/** A promise that is settled from outside. Only the first settling counts. */
export class Deferred<T = void> {
  readonly resolve: (value: T | PromiseLike<T>) => void;
  readonly reject: (reason: unknown) => void;
  private readonly promise: Promise<T>;

  constructor() {
    let resolve!: Deferred<T>['resolve'];
    let reject!: Deferred<T>['reject'];
    this.promise = new Promise<T>((onResolve, onReject) => {
      resolve = onResolve;
      reject = onReject;
    });
    this.resolve = resolve;
    this.reject = reject;
  }

  unwrap(): Promise<T> {
    return this.promise;
  }
}
