/*
 * Counts the packets of one stream as they arrive and turns the counts into the figures of a
 * receiver report. `add` and `hearSender` only store what they see, and `report` works out the
 * figures. It also moves the mark from which the next loss rate is counted, so each call begins a
 * new interval.
 */
import type { ReceptionReport } from './rtp';

/** What the bridge tells a sender about one of its streams (RFC 3550, appendix A.3 and A.8). */
export class Reception {
  private first?: number;
  private highest = 0;
  private received = 0;
  private before = { expected: 0, received: 0 };
  private jitter = 0;
  private transit?: number;
  private senderReport = { ntpTime: 0, at: 0 };

  constructor(
    private readonly ssrc: number,
    private readonly clockRate: number,
  ) {}

  add(packet: Buffer) {
    const sequence = packet.readUInt16BE(2);
    this.first ??= this.highest = sequence;
    // The distance wraps at 16 bits: after 65535, sequence 0 is 1 ahead and `highest` becomes
    // 65536, so it counts the wraps too. A late packet gives 0x8000 or more and leaves `highest`
    // alone.
    const ahead = (sequence - this.highest) & 0xffff;
    if (ahead < 0x8000) this.highest += ahead;
    this.received += 1;

    const arrival = (performance.now() * this.clockRate) / 1000;
    const transit = arrival - packet.readUInt32BE(4);
    const deviation = Math.abs(transit - (this.transit ?? transit));
    // A time stamp that starts anew says nothing about the network.
    if (deviation < this.clockRate) this.jitter += (deviation - this.jitter) / 16;
    this.transit = transit;
  }

  hearSender(ntpTime: number) {
    this.senderReport = { ntpTime, at: performance.now() };
  }

  report(): ReceptionReport {
    const expected = this.first === undefined ? 0 : this.highest - this.first + 1;
    const { before, received } = this;
    this.before = { expected, received };
    const lately = expected - before.expected;
    // Late or repeated packets can make more arrive than were expected, which is no negative loss.
    const lostLately = Math.max(0, lately - (received - before.received));
    const { ntpTime, at } = this.senderReport;
    return {
      ssrc: this.ssrc,
      lossRate: lately > 0 ? lostLately / lately : 0,
      lost: Math.max(0, expected - received),
      highestSequence: this.highest,
      jitter: Math.round(this.jitter),
      lastSenderReport: ntpTime,
      sinceSenderReport: ntpTime && Math.round(((performance.now() - at) / 1000) * 65536),
    };
  }
}
