export interface KeyValueStorage {
  getItem(key: string): string | null | undefined;
  setItem(key: string, value: string): void;
  removeItem(key: string): void;
}

const inMemory = new Map<string, string>();

/**
 * The global local storage. Where there is none or it refuses (a browser that keeps nothing, a
 * full disk), values last as long as the process.
 */
export const vantroLocalStorage: KeyValueStorage = {
  getItem(key) {
    if (inMemory.has(key)) return inMemory.get(key);
    try {
      return globalThis.localStorage?.getItem(key);
    } catch {
      return null;
    }
  },
  setItem(key, value) {
    try {
      if (!globalThis.localStorage) throw new Error('there is no local storage');
      globalThis.localStorage.setItem(key, value);
      inMemory.delete(key);
    } catch {
      inMemory.set(key, value);
    }
  },
  removeItem(key) {
    inMemory.delete(key);
    try {
      globalThis.localStorage?.removeItem(key);
    } catch {
      // What can't be written can't be read back either.
    }
  },
};
