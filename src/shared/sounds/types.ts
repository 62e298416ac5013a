export interface Sound {
  /** Rejects when the file can't be used. */
  readonly loaded: Promise<void>;
  /** From its beginning. Rejects when it can't be heard. */
  play(): Promise<void>;
  release(): void;
}

/** Starts loading. The name says what is heard where somebody asks for it. */
export type LoadSound = (path: string, name: string) => Sound;
