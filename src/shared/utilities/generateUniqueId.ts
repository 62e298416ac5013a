const alphabet = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** Letters and digits from the strong random source: some of these ids are secrets. */
export function generateUniqueId(length = 16): string {
  let id = '';
  while (id.length < length) {
    for (const byte of crypto.getRandomValues(new Uint8Array(length))) {
      // Six bits give 64 values, of which two have no character.
      id += alphabet[byte & 63] ?? '';
    }
  }
  return id.slice(0, length);
}
