/*
 * Plays recorded sound and pictures into the bridge as RTP packets, one frame every 20 ms. `play`
 * replaces one owner's sources in a list that all owners share and starts the timer, or stops it
 * when the list is empty. Each tick sends whatever frames have come due. Sequence numbers and time
 * stamps follow from the frame counter, which outlives a stop.
 */
import type { Bridge } from './Bridge';
import type { Source } from './Source';
import { PICTURES, SOUND } from './recordings';
import { writePacket } from './rtp';

const FRAME_MS = 20;
/** In sound frames: five pictures a second. */
const PICTURE_INTERVAL = 10;
const SPEECH_LOUDNESS = 100;

/** The sound and picture of participants whom a script plays. */
export class ScriptedMedia {
  private sources: Source[] = [];
  private timer?: ReturnType<typeof setInterval>;
  private startedAt = 0;
  private frame = 0;

  constructor(private readonly bridge: Bridge) {}

  /** All that this participant sends from now on. */
  play(owner: string, sources: Source[]) {
    this.sources = [...this.sources.filter(source => source.owner !== owner), ...sources];
    if (!this.sources.length) return this.stop();
    if (this.timer) return;
    // Dated back by the frames already sent: resumed at frame 100, the clock began 2000 ms ago, so
    // the pause isn't made up for.
    this.startedAt = performance.now() - this.frame * FRAME_MS;
    this.timer = setInterval(() => this.catchUp(), FRAME_MS);
  }

  stop() {
    clearInterval(this.timer);
    this.timer = undefined;
  }

  private catchUp() {
    // A late tick catches up: 60 ms behind means three rounds.
    for (; this.frame * FRAME_MS < performance.now() - this.startedAt; this.frame++) {
      this.sources.forEach((source, index) => this.send(source, index));
    }
  }

  private send(source: Source, index: number) {
    const { frame } = this;
    const ssrc = source.ssrcs[0]!;
    if (source.media === 'audio') {
      const payload = SOUND[frame % SOUND.length]!;
      const time = { sequence: frame, timestamp: frame * 960 };
      const packet = { payloadType: 111, ssrc, ...time, payload, loudness: SPEECH_LOUDNESS };
      this.bridge.forward(source, writePacket(packet));
    } else if ((frame + index) % PICTURE_INTERVAL === 0) {
      // https://www.rfc-editor.org/rfc/rfc7741#section-4.2: a frame begins here.
      const payload = Buffer.concat([Buffer.of(0x10), PICTURES[ssrc % PICTURES.length]!]);
      // At index 3 the pictures fall on frames 7, 17 and 27 and get the numbers 1, 2 and 3,
      // without a gap.
      const time = { sequence: Math.ceil(frame / PICTURE_INTERVAL), timestamp: frame * 1800 };
      this.bridge.forward(source, writePacket({ payloadType: 96, ssrc, ...time, payload }));
    }
  }
}
