/** Keeps the last values. */
export class FixedSizeArray<Value> {
  private readonly values: Value[] = [];

  constructor(private readonly maxSize: number) {}

  get size(): number {
    return this.values.length;
  }

  add(value: Value): void {
    // Once the array is full, each new value pushes out the oldest, and the others move down by
    // one index.
    if (this.values.length >= this.maxSize) this.values.shift();
    this.values.push(value);
  }

  /** 0 is the oldest. */
  get(index: number): Value {
    // An empty array has no valid index, so asking for its last value throws too.
    if (index < 0 || index >= this.values.length) throw new Error('Index out of bounds');
    return this.values[index]!;
  }
}
