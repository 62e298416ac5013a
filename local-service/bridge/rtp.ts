/**
 * The few fields of RTP and RTCP packets that a forwarding bridge looks at.
 * https://www.rfc-editor.org/rfc/rfc3550, https://www.rfc-editor.org/rfc/rfc4585
 */
export const AUDIO_LEVEL_EXTENSION = 1;

const FIXED_HEADER = 12;
const ONE_BYTE_EXTENSIONS = 0xbede;

/** https://www.rfc-editor.org/rfc/rfc5761#section-4 */
export function isRtcp(packet: Buffer): boolean {
  // In RTP this byte holds the marker bit and the payload type. Type 96 with the marker is 224,
  // just outside the range, while types 64 to 95 with the marker would pass for RTCP.
  const type = packet[1] ?? 0;
  return type >= 192 && type <= 223;
}

export const isRtp = (packet: Buffer) =>
  packet.length >= FIXED_HEADER && packet[0]! >> 6 === 2 && !isRtcp(packet);

export const ssrcOf = (packet: Buffer) => packet.readUInt32BE(8);

function extensionsOf(packet: Buffer): { start: number; end: number } {
  // The low four bits count the contributing sources, four bytes each, between the fixed header
  // and the extensions: two of them move the start to 20.
  const start = FIXED_HEADER + 4 * (packet[0]! & 0x0f);
  const hasExtensions = packet[0]! & 0x10 && packet.length >= start + 4;
  if (!hasExtensions) return { start, end: start };
  // The length field counts 32-bit words after its own four bytes, so a value of 1 makes 8 bytes
  // in all.
  return { start, end: start + 4 + 4 * packet.readUInt16BE(start + 2) };
}

export const payloadStart = (packet: Buffer) => extensionsOf(packet).end;

/** Where the data of a header extension begins (https://www.rfc-editor.org/rfc/rfc8285). */
function findExtension(packet: Buffer, id: number): number | undefined {
  const { start, end } = extensionsOf(packet);
  if (end === start || end > packet.length) return undefined;
  if (packet.readUInt16BE(start) !== ONE_BYTE_EXTENSIONS) return undefined;
  for (let position = start + 4; position < end;) {
    const head = packet[position]!;
    // A zero byte is padding and has no length of its own.
    if (head === 0) {
      position += 1;
    } else {
      if (head >> 4 === id) return position + 1;
      // The low four bits hold the length of the data less one: 0x10 has one data byte, so the
      // next element begins 2 further on.
      position += 2 + (head & 0x0f);
    }
  }
  return undefined;
}

/** How loud it is, from 0 (silence) to 127 (https://www.rfc-editor.org/rfc/rfc6464). */
export function loudnessOf(packet: Buffer): number | undefined {
  const position = findExtension(packet, AUDIO_LEVEL_EXTENSION);
  // The wire counts downwards from the loudest, and its top bit is a voice flag that is masked
  // away: 0x9b gives 27, hence 100. A position is never 0, so `&&` only lets `undefined` through.
  return position && 127 - (packet[position]! & 0x7f);
}

interface Packet {
  payloadType: number;
  sequence: number;
  timestamp: number;
  ssrc: number;
  payload: Buffer;
  /** Of sound. */
  loudness?: number;
}

/** A packet that is a whole frame. */
export function writePacket(packet: Packet): Buffer {
  const { payloadType, sequence, timestamp, ssrc, payload, loudness } = packet;
  // The extension takes 8 bytes: four of header, two for the level and two of padding, which
  // `alloc` has already set to zero.
  const header = Buffer.alloc(loudness === undefined ? FIXED_HEADER : FIXED_HEADER + 8);
  header.writeUInt8(loudness === undefined ? 0x80 : 0x90, 0);
  header.writeUInt8(0x80 | payloadType, 1);
  header.writeUInt16BE(sequence & 0xffff, 2);
  header.writeUInt32BE(timestamp >>> 0, 4);
  header.writeUInt32BE(ssrc, 8);
  if (loudness !== undefined) {
    header.writeUInt32BE(ONE_BYTE_EXTENSIONS * 0x10000 + 1, 12);
    // Id 1 and length bits of 0, meaning one byte, go into the upper half and the level into the
    // lower: a loudness of 100 gives 0x101b.
    header.writeUInt16BE((AUDIO_LEVEL_EXTENSION << 12) | (127 - loudness), 16);
  }
  return Buffer.concat([header, payload]);
}

export interface SenderReport {
  type: 'sender-report';
  ssrc: number;
  ntpTime: number;
  /** The report alone: what travelled with it concerns nobody but the bridge. */
  packet: Buffer;
}
export type Feedback =
  | SenderReport
  | { type: 'key-frame-request'; ssrc: number }
  | { type: 'retransmission-request'; ssrc: number; sequenceNumbers: number[] };

const SENDER_REPORT = 200;
const SENDER_REPORT_LENGTH = 28;
const RECEIVER_REPORT = 201;
const TRANSPORT_FEEDBACK = 205;
const PAYLOAD_FEEDBACK = 206;

/** Several reports travel in one packet. */
export function readFeedback(packet: Buffer): Feedback[] {
  const feedback: Feedback[] = [];
  // Each round moves on by at least four bytes, so even a length of 0 can't keep the loop going
  // for ever.
  for (let start = 0; start + 8 <= packet.length;) {
    const end = start + 4 + 4 * packet.readUInt16BE(start + 2);
    // A report that claims more than is there ends the reading, but those before it still count.
    if (end > packet.length) break;
    feedback.push(...readReport(packet.subarray(start, end)));
    start = end;
  }
  return feedback;
}

function readReport(report: Buffer): Feedback[] {
  const format = report[0]! & 0x1f;
  const type = report[1];
  if (type === SENDER_REPORT && report.length >= SENDER_REPORT_LENGTH) {
    // A copy, because `subarray` shares its memory with the received packet and the header is
    // rewritten below. The new header says that no reception blocks follow, and its length shrinks
    // to 6 to match.
    const packet = Buffer.from(report.subarray(0, SENDER_REPORT_LENGTH));
    packet.writeUInt8(0x80, 0);
    packet.writeUInt16BE(SENDER_REPORT_LENGTH / 4 - 1, 2);
    // The middle of the 64 bits is what a receiver sends back.
    const ntpTime = report.readUInt32BE(10);
    return [{ type: 'sender-report', ssrc: report.readUInt32BE(4), ntpTime, packet }];
  }
  // The media source in bytes 8 to 11 is read next, so anything shorter is passed over.
  if (report.length < 12) return [];
  const ssrc = report.readUInt32BE(8);
  if (type === TRANSPORT_FEEDBACK && format === 1) {
    return [{ type: 'retransmission-request', ssrc, sequenceNumbers: readLost(report) }];
  }
  if (type !== PAYLOAD_FEEDBACK) return [];
  if (format === 1) return [{ type: 'key-frame-request', ssrc }];
  // This kind of request names its target in an entry from byte 12 on, not in the media source
  // field. The first entry alone is read.
  if (format === 4 && report.length >= 16) {
    return [{ type: 'key-frame-request', ssrc: report.readUInt32BE(12) }];
  }
  return [];
}

/** https://www.rfc-editor.org/rfc/rfc4585#section-6.2.1 */
function readLost(report: Buffer): number[] {
  const lost: number[] = [];
  for (let position = 12; position + 4 <= report.length; position += 4) {
    const first = report.readUInt16BE(position);
    const following = report.readUInt16BE(position + 2);
    lost.push(first);
    for (let bit = 0; bit < 16; bit++) {
      // Bit 0 stands for the packet right after `first`. With 65535 and the bits 101, the lost
      // ones are 65535, 0 and 2.
      if (following & (1 << bit)) lost.push((first + bit + 1) & 0xffff);
    }
  }
  return lost;
}

/** Which SSRC the bridge's own reports come from. */
const BRIDGE_SSRC = 2;

function report(type: number, format: number, ...words: number[]): Buffer {
  const packet = Buffer.alloc(4 + 4 * words.length);
  packet.writeUInt8(0x80 | format, 0);
  packet.writeUInt8(type, 1);
  // RTCP gives the length in words less one, so the header word is the one left out.
  packet.writeUInt16BE(words.length, 2);
  words.forEach((word, index) => packet.writeUInt32BE(word >>> 0, 4 + 4 * index));
  return packet;
}

export const requestKeyFrame = (ssrc: number) => report(PAYLOAD_FEEDBACK, 1, BRIDGE_SSRC, ssrc);

/**
 * Each number gets an entry of its own with no bits set for the following ones: 5 becomes
 * 0x00050000.
 */
export const requestRetransmission = (ssrc: number, sequenceNumbers: number[]) =>
  report(
    TRANSPORT_FEEDBACK,
    1,
    BRIDGE_SSRC,
    ssrc,
    ...sequenceNumbers.map(number => number * 0x10000),
  );

/** https://datatracker.ietf.org/doc/html/draft-alvestrand-rmcat-remb-03 */
export function allowBitrate(bps: number, ssrcs: number[]): Buffer {
  let exponent = 0;
  // The mantissa has 18 bits: 1,000,000 needs the exponent 2 and leaves 250,000. Rounding down
  // never allows more than `bps`. The number of SSRCs has 8 bits in the same word, so there may be
  // 255 at most.
  while (bps / 2 ** exponent >= 2 ** 18) exponent++;
  const mantissa = Math.floor(bps / 2 ** exponent);
  const rate = ssrcs.length * 2 ** 24 + exponent * 2 ** 18 + mantissa;
  return report(PAYLOAD_FEEDBACK, 15, BRIDGE_SSRC, 0, 0x52454d42, rate, ...ssrcs);
}

export interface ReceptionReport {
  ssrc: number;
  /** Part of the packets since the last report, from 0 to 1. */
  lossRate: number;
  lost: number;
  highestSequence: number;
  jitter: number;
  lastSenderReport: number;
  /** In units of 1/65536 s. */
  sinceSenderReport: number;
}

/**
 * The count shares a byte with the version and has five bits, so a caller may pass 31 reports at
 * most. The loss rate becomes a byte, 0.5 giving 127, above the 24 bits of the lost packets.
 */
export const reportReception = (reports: ReceptionReport[]) =>
  report(
    RECEIVER_REPORT,
    reports.length,
    BRIDGE_SSRC,
    ...reports.flatMap(reception => [
      reception.ssrc,
      Math.floor(reception.lossRate * 255) * 2 ** 24 + (reception.lost & 0xffffff),
      reception.highestSequence,
      reception.jitter,
      reception.lastSenderReport,
      reception.sinceSenderReport,
    ]),
  );
