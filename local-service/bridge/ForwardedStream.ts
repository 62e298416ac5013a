/**
 * The numbering of one stream on its way to one client. It goes on without a gap after a pause: a
 * client would take the packets that it never got for lost ones, or the new ones for old ones.
 */
export class ForwardedStream {
  private shift = 0;
  private last?: number;
  private isPaused = false;

  pause() {
    this.isPaused = true;
  }

  next(sequence: number): number {
    if (this.isPaused && this.last !== undefined) this.shift = this.last + 1 - sequence;
    this.isPaused = false;
    const shifted = this.fromOriginal(sequence);
    const ahead = (shifted - (this.last ?? shifted)) & 0xffff;
    if (ahead < 0x8000) this.last = shifted;
    return shifted;
  }

  fromOriginal(sequence: number) {
    return (sequence + this.shift) & 0xffff;
  }

  toOriginal(sequence: number) {
    return (sequence - this.shift) & 0xffff;
  }
}
