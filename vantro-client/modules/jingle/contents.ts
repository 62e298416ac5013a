/*
 * Translates between Jingle contents and the section objects of sdp-transform, in both directions.
 * Reading builds new objects: a shared part with the transport, then RTP details for audio and
 * video, or a data channel for the rest. Writing walks a Strophe builder down into elements and
 * back up, so each helper has to leave the builder where it found it. Attributes are read through
 * `attribute`, which gives an empty string for a missing one; numbers and defaults are made from
 * that.
 */
import type { MediaDescription } from 'sdp-transform';
import { attributes, childElement, childElements } from './elements';
import {
  JINGLE_DTLS_NS,
  JINGLE_FEEDBACK_NS,
  JINGLE_HEADER_EXTENSIONS_NS,
  JINGLE_ICE_NS,
  JINGLE_RTP_NS,
  JINGLE_SCTP_NS,
} from './namespaces';
import type { Builder } from './namespaces';

/** A Jingle content is a media section of SDP in other words: the content's name is its `mid`. */
export type Content = MediaDescription & { mid: string };
export type Candidate = NonNullable<MediaDescription['candidates']>[number];

const DEFAULT_SCTP_PORT = 5000;

export function readContents(jingle: Element): Content[] {
  return childElements(jingle, 'content').map(content => {
    const mid = attribute(content, 'name');
    const description = childElement(content, 'description');
    const transport = childElement(content, 'transport');
    // Undefined without a description. Such a content, like one of a medium other than audio and
    // video, is read as a data channel.
    const media = description && attribute(description, 'media');
    // Port 9 and the zero address are the customary placeholders, as the real ones come from the
    // candidates.
    const shared = {
      mid,
      port: 9,
      connection: { version: 4, ip: '0.0.0.0' },
      ...(transport && readTransport(transport)),
    };
    return media === 'audio' || media === 'video'
      ? {
          ...shared,
          ...readRtp(description!),
          type: media,
          protocol: 'UDP/TLS/RTP/SAVPF',
          rtcpMux: 'rtcp-mux',
          rtcpRsize: 'rtcp-rsize',
        }
      : {
          ...shared,
          type: 'application',
          protocol: 'UDP/DTLS/SCTP',
          payloads: 'webrtc-datachannel',
          rtp: [],
          fmtp: [],
        };
  });
}

function readRtp(description: Element) {
  const rtp: Content['rtp'] = [];
  const fmtp: Content['fmtp'] = [];
  const rtcpFb: NonNullable<Content['rtcpFb']> = [];
  // Serves one payload type as well as the whole description, where the payload is `*` and stands
  // for all of them.
  const readFeedback = (parent: Element, payload: number | string) => {
    for (const feedback of childElements(parent, 'rtcp-fb')) {
      rtcpFb.push({
        payload,
        type: attribute(feedback, 'type'),
        subtype: attribute(feedback, 'subtype') || undefined,
      });
    }
  };

  for (const payloadType of childElements(description, 'payload-type')) {
    const payload = Number(attribute(payloadType, 'id'));
    // A missing attribute gives `Number('')`, which is 0, so the encoding is left out for one
    // channel and for none named. Two channels at 48000 become `48000/2` in SDP.
    const channels = Number(attribute(payloadType, 'channels'));
    rtp.push({
      payload,
      codec: attribute(payloadType, 'name'),
      rate: Number(attribute(payloadType, 'clockrate')),
      encoding: channels > 1 ? channels : undefined,
    });
    // The parameters `minptime` 10 and `useinbandfec` 1 become `minptime=10;useinbandfec=1`. One
    // without a name, such as `0-15`, is taken as its bare value.
    const parameters = childElements(payloadType, 'parameter').map(parameter =>
      [attribute(parameter, 'name'), attribute(parameter, 'value')].filter(Boolean).join('='),
    );
    if (parameters.length) fmtp.push({ payload, config: parameters.join(';') });
    readFeedback(payloadType, payload);
  }
  readFeedback(description, '*');

  const ext = childElements(description, 'rtp-hdrext').map(extension => ({
    value: Number(attribute(extension, 'id')),
    uri: attribute(extension, 'uri'),
  }));
  // Payload types keep the order of the elements, which SDP takes as the order of preference.
  return { payloads: rtp.map(({ payload }) => payload).join(' '), rtp, fmtp, rtcpFb, ext };
}

function readTransport(transport: Element) {
  // The element's `hash` attribute names the algorithm, which is the `type` on the SDP side; the
  // hash itself is the text, trimmed of the space around it.
  const fingerprint = childElement(transport, 'fingerprint');
  // A number that is missing or 0 becomes port 5000. Without the element no port is set at all,
  // and `writeTransport` fills it in.
  const sctp = childElement(transport, 'sctpmap');
  return {
    iceUfrag: attribute(transport, 'ufrag'),
    icePwd: attribute(transport, 'pwd'),
    ...(fingerprint && {
      fingerprint: {
        type: attribute(fingerprint, 'hash'),
        hash: (fingerprint.textContent ?? '').trim(),
      },
      setup: attribute(fingerprint, 'setup') || 'actpass',
    }),
    ...(sctp && { sctpPort: Number(attribute(sctp, 'number')) || DEFAULT_SCTP_PORT }),
    candidates: readCandidates(transport),
  };
}

export function readCandidates(transport: Element): Candidate[] {
  // Missing attributes take usual values: component 1, `udp`, `host` and generation 0. The related
  // address and port and the TCP type become undefined instead, so that they count as absent; a
  // related port of 0 goes the same way.
  return childElements(transport, 'candidate').map(candidate => ({
    foundation: attribute(candidate, 'foundation'),
    component: Number(attribute(candidate, 'component')) || 1,
    transport: attribute(candidate, 'protocol') || 'udp',
    priority: Number(attribute(candidate, 'priority')),
    ip: attribute(candidate, 'ip'),
    port: Number(attribute(candidate, 'port')),
    type: attribute(candidate, 'type') || 'host',
    raddr: attribute(candidate, 'rel-addr') || undefined,
    rport: Number(attribute(candidate, 'rel-port')) || undefined,
    tcptype: attribute(candidate, 'tcptype') || undefined,
    generation: Number(attribute(candidate, 'generation')) || 0,
  }));
}

/** A line break in a value would begin another line of SDP. */
function attribute(element: Element, name: string): string {
  const value = element.getAttribute(name) ?? '';
  if (/[\r\n]/.test(value)) throw new Error(`Line break in ${element.localName}/@${name}`);
  return value;
}

/** Leaves the builder where it was. `writeMore` may add to a content's description. */
export function writeContents(
  builder: Builder,
  contents: Content[],
  writeMore: (builder: Builder, content: Content) => void = () => {},
): void {
  for (const content of contents) {
    builder.c('content', { creator: 'initiator', name: content.mid });
    if (content.type !== 'application') {
      builder.c('description', { xmlns: JINGLE_RTP_NS, media: content.type });
      writeRtp(builder, content);
      // Runs inside the description, after the payload types, and has to come back to it, or the
      // `up` below would leave the wrong element.
      writeMore(builder, content);
      builder.up();
    }
    writeTransport(builder, content);
    builder.up();
  }
}

function writeRtp(builder: Builder, { rtp, fmtp, rtcpFb, ext }: Content): void {
  for (const { payload, codec, rate, encoding } of rtp) {
    builder.c(
      'payload-type',
      attributes({ id: payload, name: codec, clockrate: rate, channels: encoding }),
    );
    for (const { config } of fmtp.filter(parameters => parameters.payload === payload)) {
      for (const parameter of config.split(';')) {
        // Undoes the joining in `readRtp`. A part such as `useinbandfec=1` loses any space before
        // it and splits at the first equals sign; `0-15` has no name and is all value.
        const [, name, value] = /^\s*(?:([^=]+)=)?(.*)$/.exec(parameter)!;
        builder.c('parameter', attributes({ name, value })).up();
      }
    }
    for (const { type, subtype } of (rtcpFb ?? []).filter(fb => fb.payload === payload)) {
      builder.c('rtcp-fb', attributes({ xmlns: JINGLE_FEEDBACK_NS, type, subtype })).up();
    }
    // The payload type is left here, after its parameters and feedback have gone in as children.
    builder.up();
  }
  for (const { value, uri } of ext ?? []) {
    builder
      .c('rtp-hdrext', attributes({ xmlns: JINGLE_HEADER_EXTENSIONS_NS, id: value, uri }))
      .up();
  }
  // Written without a condition, just as `readContents` sets `rtcpMux` without looking for the
  // element.
  builder.c('rtcp-mux').up();
}

function writeTransport(builder: Builder, content: Content): void {
  const { type, iceUfrag, icePwd, fingerprint, setup, sctpPort, candidates = [] } = content;
  builder.c('transport', attributes({ xmlns: JINGLE_ICE_NS, ufrag: iceUfrag, pwd: icePwd }));
  if (fingerprint) {
    builder
      .c('fingerprint', attributes({ xmlns: JINGLE_DTLS_NS, hash: fingerprint.type, setup }))
      .t(fingerprint.hash)
      .up();
  }
  // A data section gets a port even if it has none of its own, by the same default as in reading.
  if (type === 'application') {
    const port = sctpPort ?? DEFAULT_SCTP_PORT;
    builder
      .c(
        'sctpmap',
        attributes({ xmlns: JINGLE_SCTP_NS, number: port, protocol: 'webrtc-datachannel' }),
      )
      .up();
  }
  writeCandidates(builder, candidates);
  builder.up();
}

export function writeCandidates(builder: Builder, candidates: Candidate[]): void {
  // The index keeps ids apart when candidates share a foundation: two with foundation 1 get `1-0`
  // and `1-1`. It starts again at 0 with each call, so ids can recur between calls.
  candidates.forEach((candidate, index) => {
    const { foundation, component, priority, ip, port, type, raddr, rport, tcptype } = candidate;
    builder
      .c(
        'candidate',
        attributes({
          id: `${foundation}-${index}`,
          foundation,
          component,
          protocol: candidate.transport.toLowerCase(),
          priority,
          ip,
          port,
          type,
          generation: candidate.generation ?? 0,
          network: 0,
          'rel-addr': raddr,
          'rel-port': rport,
          tcptype,
        }),
      )
      .up();
  });
}
