import type { deviceStorage } from '../shared/platform';
import { ignoreUnhandledRejection } from '../shared/utilities';

type Keeper = { storage: typeof deviceStorage; prefix: string };

/** The browser's storage interface. Its entries outlive the run when it is given a keeper. */
export class KeyValueStorage implements Pick<Storage, keyof Storage & string> {
  /** Settles once the kept entries are there. */
  readonly initializing: Promise<void>;
  private readonly entries = new Map<string, string>();
  private readonly changedKeys = new Set<string>();

  constructor(private readonly keeper?: Keeper) {
    this.initializing = ignoreUnhandledRejection(this.load());
  }

  get length(): number {
    return this.entries.size;
  }

  key(index: number): string | null {
    return [...this.entries.keys()][index] ?? null;
  }

  getItem(key: string): string | null {
    return this.entries.get(key) ?? null;
  }

  setItem(key: string, value: string): void {
    const text = String(value);
    this.entries.set(key, text);
    this.keep(key, ({ storage, prefix }) => storage.setItem(prefix + key, text));
  }

  removeItem(key: string): void {
    this.entries.delete(key);
    this.keep(key, ({ storage, prefix }) => storage.removeItem(prefix + key));
  }

  clear(): void {
    for (const key of [...this.entries.keys()]) this.removeItem(key);
  }

  /** The caller expects an answer at once, so a device that fails to write costs only the next run. */
  private keep(key: string, write: (keeper: Keeper) => Promise<void>): void {
    this.changedKeys.add(key);
    if (this.keeper) ignoreUnhandledRejection(write(this.keeper));
  }

  private async load(): Promise<void> {
    if (!this.keeper) return;
    const { storage, prefix } = this.keeper;
    const keys = (await storage.getAllKeys()).filter(key => key.startsWith(prefix));
    for (const [prefixedKey, value] of await storage.multiGet(keys)) {
      const key = prefixedKey.slice(prefix.length);
      if (value !== null && !this.changedKeys.has(key)) this.entries.set(key, value);
    }
  }
}
