type Payload<T> = [T] extends [void] ? [] : [payload: T];

/** `Events` maps each event's name to its payload; `void` for an event that carries none. */
export class TypedEventEmitter<Events extends object> {
  private readonly listeners = new Map<keyof Events, Set<{ callback: (payload: never) => void }>>();

  emit<Name extends keyof Events>(event: Name, ...[payload]: Payload<Events[Name]>): void {
    const listeners = this.listeners.get(event);
    if (!listeners) return;
    // A listener may add others, which wait for the next event, or remove some, which are skipped.
    for (const listener of [...listeners]) {
      if (listeners.has(listener)) listener.callback(payload as never);
    }
  }

  /** Gives the function that removes the listener again. */
  addEventListener<Name extends keyof Events>(
    event: Name,
    callback: (payload: Events[Name]) => void,
  ): () => void {
    let listeners = this.listeners.get(event);
    if (!listeners) this.listeners.set(event, (listeners = new Set()));
    const listener = { callback };
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  }

  hasEventListener(event: keyof Events): boolean {
    return Boolean(this.listeners.get(event)?.size);
  }

  clear(): void {
    for (const listeners of this.listeners.values()) listeners.clear();
  }
}
