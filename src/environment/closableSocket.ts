/**
 * Android ignores the closing of a socket that is still connecting: it opens after all, and stays.
 * These are closed as soon as they open, and nobody hears that they did.
 */
export const createClosableSocket = (Socket: typeof WebSocket): typeof WebSocket =>
  class extends Socket {
    private isGivenUp = false;

    override close(code?: number, reason?: string) {
      if (this.readyState === Socket.CONNECTING) this.isGivenUp = true;
      super.close(code, reason);
    }

    override dispatchEvent(event: Event) {
      if (event.type !== 'open' || !this.isGivenUp) return super.dispatchEvent(event);
      super.close();
      return true;
    }
  };
