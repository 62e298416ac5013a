import type { ClientConnection } from './ClientConnection';
import { type Link, usableBitrate } from './MediaPath';
import { Reception } from './Reception';
import type { Source } from './Source';
import { type SenderReport, allowBitrate, reportReception, ssrcOf } from './rtp';

const CLOCK_RATES = { audio: 48_000, video: 90_000 };

/** What a client sends to the bridge, and what the bridge tells it about that. */
export class Uplink {
  private receptions = new Map<number, Reception>();

  constructor(
    private readonly connection: ClientConnection,
    private readonly link: Link,
  ) {}

  expect(sources: Source[]) {
    this.receptions = new Map(
      sources.flatMap(({ media, ssrcs }) =>
        ssrcs.map(ssrc => [
          ssrc,
          this.receptions.get(ssrc) ?? new Reception(ssrc, CLOCK_RATES[media]),
        ]),
      ),
    );
  }

  hear(packet: Buffer) {
    this.receptions.get(ssrcOf(packet))?.add(packet);
  }

  hearSender({ ssrc, ntpTime }: SenderReport) {
    this.receptions.get(ssrc)?.hearSender(ntpTime);
  }

  /** Untold how much it may send, a browser feels its way up to a large picture for half a minute. */
  report() {
    if (!this.receptions.size) return;
    const ssrcs = [...this.receptions.keys()];
    const reports = [...this.receptions.values()].map(reception => reception.report());
    this.connection.sendPacket('video', reportReception(reports.slice(0, 31)));
    this.connection.sendPacket(
      'video',
      allowBitrate(usableBitrate(this.link), ssrcs.slice(0, 255)),
    );
  }
}
