export function calculateAverage(values: readonly number[]): number {
  return values.length ? values.reduce((sum, value) => sum + value, 0) / values.length : 0;
}

export function filterPositiveValues(values: Iterable<number>): number[] {
  return Array.from(values).filter(value => value >= 0);
}

/** Whether there is a whole number to be read in it: also "12px" counts, and 3.9. */
export function isValidNumber(value: unknown): value is number {
  return !isNaN(parseInt(value as string, 10));
}

/** 0 where one of the two isn't known. */
export function safeSubtract(a: number | undefined, b: number | undefined): number {
  return isValidNumber(a) && isValidNumber(b) ? a - b : 0;
}

/** Begins again at 1 where a double could no longer hold the next whole number exactly. */
export function safeCounterIncrement(count: number): number {
  return count >= Number.MAX_SAFE_INTEGER ? 1 : count + 1;
}

/** The last characters of a long text decide: what comes before exceeds a double's precision. */
export function hashString(text: string): number {
  let hash = 0;
  for (let i = 0; i < text.length; i++) {
    // The bitwise operator makes it a signed 32-bit integer.
    hash = (hash + Math.pow(text.charCodeAt(i) * 31, text.length - i)) | 0;
  }
  return Math.abs(hash);
}

export class RunningAverage {
  average = 0;
  n = 0;

  addNext(value: number): void {
    if (typeof value !== 'number') return;
    this.n += 1;
    this.average += (value - this.average) / this.n;
  }

  getAverage(): number {
    return this.average;
  }
}
