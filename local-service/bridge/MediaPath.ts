import { type Socket, createSocket } from 'node:dgram';
import { once } from 'node:events';

/** How good a person's way to the bridge is; the same in both directions. */
export interface Link {
  delayMs: number;
  /** Part of the packets that get lost, from 0 to 1. */
  loss: number;
  /** Bits per second; 0 is no limit. */
  bitrate: number;
  /** No packet gets through before this time. */
  cutUntil: number;
  noChannelUntil: number;
}

/** More than any picture needs. */
const MOST_BITRATE = 4_000_000;
/** So much of a narrow link fills no queue. */
const USABLE_PART = 0.85;

/** A real bridge measures this. */
export const usableBitrate = ({ bitrate }: Link) =>
  bitrate ? Math.min(bitrate * USABLE_PART, MOST_BITRATE) : MOST_BITRATE;

export const goodLink = (): Link => ({
  delayMs: 0,
  loss: 0,
  bitrate: 0,
  cutUntil: 0,
  noChannelUntil: 0,
});

const HOST = '127.0.0.1';
/** What a router would hold back before it drops packets. */
const LONGEST_QUEUE_MS = 300;

/**
 * The network between one client and the bridge: everything they send each other passes through
 * here, as through a router that translates addresses.
 */
export class MediaPath {
  private readonly front = createSocket('udp4');
  private readonly backs = new Map<string, Socket>();
  private readonly towardsBridge: Queue;
  private readonly towardsClient: Queue;
  private isOpen = true;

  private constructor(
    private readonly bridgePort: number,
    link: Link,
  ) {
    this.towardsBridge = new Queue(link);
    this.towardsClient = new Queue(link);
    this.front.on('message', (packet, client) => {
      const back = this.backOf(client.address, client.port);
      this.pass(packet, this.towardsBridge, back, this.bridgePort, HOST);
    });
    this.front.on('error', () => undefined);
  }

  static async open(bridgePort: number, link: Link): Promise<MediaPath> {
    const path = new MediaPath(bridgePort, link);
    path.front.bind(0, HOST);
    await once(path.front, 'listening');
    return path;
  }

  /** Where the client sends to. */
  get port(): number {
    return this.front.address().port;
  }

  /** For this path alone, whatever becomes of the person's link. */
  cut() {
    this.isOpen = false;
  }

  close() {
    this.cut();
    this.front.close();
    for (const back of this.backs.values()) back.close();
  }

  /** The bridge tells the client's own addresses apart by the port behind which each stands. */
  private backOf(address: string, port: number): Socket {
    const key = `${address}:${port}`;
    const known = this.backs.get(key);
    if (known) return known;
    const back = createSocket('udp4');
    this.backs.set(key, back);
    back.bind(0, HOST);
    back.on('message', packet => this.pass(packet, this.towardsClient, this.front, port, address));
    back.on('error', () => undefined);
    return back;
  }

  private pass(packet: Buffer, queue: Queue, from: Socket, port: number, address: string) {
    queue.add(packet.length, () => {
      if (this.isOpen) from.send(packet, port, address);
    });
  }
}

/** One direction of a link. */
class Queue {
  private freeAt = 0;

  constructor(private readonly link: Link) {}

  add(bytes: number, deliver: () => void) {
    const { delayMs, loss, bitrate, cutUntil } = this.link;
    const now = Date.now();
    if (now < cutUntil || Math.random() < loss) return;
    if (!bitrate && !delayMs) return deliver();

    const start = Math.max(now, this.freeAt);
    if (start - now > LONGEST_QUEUE_MS) return;
    this.freeAt = start + (bitrate && (bytes * 8 * 1000) / bitrate);
    setTimeout(deliver, this.freeAt - now + delayMs);
  }
}
