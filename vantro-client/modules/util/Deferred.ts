/** A promise that is settled from outside, in time if need be. */
export class Deferred<Value = void> implements PromiseLike<Value> {
  /**
   * Awaiting the object itself also works, as `then` below belongs to this promise.
   */
  readonly promise: Promise<Value>;
  readonly resolve: (value: Value | PromiseLike<Value>) => void;
  readonly reject: (reason?: unknown) => void;
  readonly then: Promise<Value>['then'];
  readonly catch: Promise<Value>['catch'];
  private timeout: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // The promise runs its executor at once, so `settle` is filled before the functions below can
    // use it.
    let settle!: Pick<Deferred<Value>, 'resolve' | 'reject'>;
    this.promise = new Promise<Value>((resolve, reject) => {
      settle = { resolve, reject };
    });
    // Stops the timer first, so none keeps running for nothing. A later call has no effect,
    // because a promise settles once.
    this.resolve = value => {
      this.clearRejectTimeout();
      settle.resolve(value);
    };
    this.reject = reason => {
      this.clearRejectTimeout();
      settle.reject(reason);
    };
    // Bound, because a promise's `then` fails when it is called on another object.
    this.then = this.promise.then.bind(this.promise);
    this.catch = this.promise.catch.bind(this.promise);
  }

  setRejectTimeout(ms: number): void {
    this.timeout = setTimeout(() => this.reject(new Error('timeout')), ms);
  }

  clearRejectTimeout(): void {
    clearTimeout(this.timeout);
  }
}
