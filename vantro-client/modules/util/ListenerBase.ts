/*
 * Wraps an emitter so that outsiders subscribe through methods while subclasses emit on the same
 * object. The different names for adding and removing end in one pair, `addEventListener` and
 * `removeEventListener`; a one-time listener goes straight to the emitter.
 */
import { EventEmitter } from 'eventemitter3';

type Listener = (...args: any[]) => void; // eslint-disable-line @typescript-eslint/no-explicit-any

/** An event source: its subclasses emit on `eventEmitter`, everybody else listens. */
export class ListenerBase {
  readonly eventEmitter = new EventEmitter();

  /** Gives the function that removes the listener again. */
  addEventListener(event: string, listener: Listener): () => void {
    this.eventEmitter.on(event, listener);
    return () => this.removeEventListener(event, listener);
  }

  removeEventListener(event: string, listener: Listener): void {
    // The emitter finds listeners by reference and takes out all registrations of this function
    // for the event, including those made with `once`.
    this.eventEmitter.off(event, listener);
  }

  on(event: string, listener: Listener): () => void {
    return this.addEventListener(event, listener);
  }

  once(event: string, listener: Listener): void {
    this.eventEmitter.once(event, listener);
  }

  off(event: string, listener: Listener): void {
    this.removeEventListener(event, listener);
  }

  addListener(event: string, listener: Listener): () => void {
    return this.addEventListener(event, listener);
  }

  removeListener(event: string, listener: Listener): void {
    this.removeEventListener(event, listener);
  }
}
