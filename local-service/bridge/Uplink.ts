import type { ClientConnection } from './ClientConnection';
import type { Link } from './MediaPath';
import { Reception } from './Reception';
import type { Source } from './Source';
import { type SenderReport, allowBitrate, reportReception, ssrcOf } from './rtp';

const REPORT_INTERVAL_MS = 500;
/** Untold, a browser feels its way up to a large picture for half a minute. */
const ALLOWED_BITRATE = 4_000_000;
/** So much of a narrow link fills no queue. */
const USABLE_PART = 0.85;
const CLOCK_RATES = { audio: 48_000, video: 90_000 };

/** What a client sends to the bridge, and what the bridge tells it about that. */
export class Uplink {
  private receptions = new Map<number, Reception>();
  private readonly reporting = setInterval(() => this.report(), REPORT_INTERVAL_MS);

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

  close() {
    clearInterval(this.reporting);
  }

  private report() {
    if (!this.receptions.size) return;
    const { bitrate } = this.link;
    const allowed = bitrate ? Math.min(bitrate * USABLE_PART, ALLOWED_BITRATE) : ALLOWED_BITRATE;
    const ssrcs = [...this.receptions.keys()];
    const reports = [...this.receptions.values()].map(reception => reception.report());
    this.connection.sendPacket('video', reportReception(reports.slice(0, 31)));
    this.connection.sendPacket('video', allowBitrate(allowed, ssrcs.slice(0, 255)));
  }
}
