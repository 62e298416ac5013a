import type { Element } from 'ltx';

/** What was sent over a stream that can be resumed, until the client says that it has it (XEP-0198). */
export class SentStanzas {
  private count = 0;
  private unconfirmed: Element[] = [];

  /** Tells whether it is time to ask the client what it has. */
  add(stanza: Element): boolean {
    this.unconfirmed.push(stanza);
    this.count += 1;
    return this.count % 10 === 0;
  }

  /** Gives those that the client doesn't have. */
  confirm(received: number): Element[] {
    const missing = Math.max(0, this.count - received);
    this.unconfirmed = missing ? this.unconfirmed.slice(-missing) : [];
    return this.unconfirmed;
  }
}
