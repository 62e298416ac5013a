/** The latest samples of one series, rounded to whole numbers. */
export class StatsBuffer {
  private readonly buffer: number[];
  private head = 0;
  private count = 0;
  private last: number | undefined;

  constructor(private readonly size: number) {
    if (size <= 0) throw new Error('Size must be greater than 0');
    this.buffer = new Array<number>(size).fill(0);
  }

  add(value: number) {
    this.last = Math.round(value);
    this.buffer[this.head] = this.last;
    this.head = (this.head + 1) % this.size;
    if (this.count < this.size) this.count += 1;
  }

  getLast(): number | undefined {
    return this.last;
  }

  getAverage(): number {
    const sum = this.getSamples().reduce((total, sample) => total + sample, 0);
    return this.count && Math.round(sum / this.count);
  }

  getMax(): number {
    return this.count && Math.max(...this.getSamples());
  }

  getMin(): number {
    return this.count && Math.min(...this.getSamples());
  }

  getCount(): number {
    return this.count;
  }

  clear() {
    this.head = 0;
    this.count = 0;
    this.last = undefined;
  }

  /** Until the buffer is full its samples stand at its beginning. */
  private getSamples(): number[] {
    return this.buffer.slice(0, this.count);
  }
}

export interface AggregatedStats {
  last: number | undefined;
  avg: number;
  min: number;
  max: number;
}

export const mapToAggregatedStats = (buffer: StatsBuffer): AggregatedStats => ({
  last: buffer.getLast(),
  avg: buffer.getAverage(),
  min: buffer.getMin(),
  max: buffer.getMax(),
});
