import type { ClientConnection } from './ClientConnection';
import { ForwardedStream } from './ForwardedStream';
import type { Source } from './Source';
import { payloadStart, ssrcOf } from './rtp';

/** The media that the bridge sends on to a client. */
export class Downlink {
  private readonly streams = new Map<number, ForwardedStream>();

  constructor(private readonly connection: ClientConnection) {}

  /** Leaves the packet as it was, for the next client. */
  send({ media, ssrcs }: Source, packet: Buffer) {
    const ssrc = ssrcOf(packet);
    const sequence = packet.readUInt16BE(2);
    packet.writeUInt16BE(this.streamOf(ssrc).next(sequence), 2);

    // A retransmission begins with the number of the packet that it repeats.
    const start = payloadStart(packet);
    const repeated = ssrc !== ssrcs[0] && packet.length >= start + 2 && packet.readUInt16BE(start);
    if (repeated === false) {
      this.connection.sendPacket(media, packet);
    } else {
      packet.writeUInt16BE(this.streamOf(ssrcs[0]!).fromOriginal(repeated), start);
      this.connection.sendPacket(media, packet);
      packet.writeUInt16BE(repeated, start);
    }
    packet.writeUInt16BE(sequence, 2);
  }

  pause({ ssrcs }: Source) {
    for (const ssrc of ssrcs) this.streams.get(ssrc)?.pause();
  }

  forget({ ssrcs }: Source) {
    for (const ssrc of ssrcs) this.streams.delete(ssrc);
  }

  /** The sender's own numbers for the packets that the client misses. */
  toOriginal(ssrc: number, sequenceNumbers: number[]): number[] {
    const stream = this.streamOf(ssrc);
    return sequenceNumbers.map(sequence => stream.toOriginal(sequence));
  }

  private streamOf(ssrc: number): ForwardedStream {
    const known = this.streams.get(ssrc);
    if (known) return known;
    const stream = new ForwardedStream();
    this.streams.set(ssrc, stream);
    return stream;
  }
}
