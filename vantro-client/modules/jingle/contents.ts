import type { MediaDescription, SharedAttributes } from 'sdp-transform';
import { childElement, childElements } from './elements';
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
type Direction = SharedAttributes['direction'];

const DEFAULT_SCTP_PORT = 5000;

export function readContents(jingle: Element): Content[] {
  return childElements(jingle, 'content').map(content => {
    const mid = attribute(content, 'name');
    const description = childElement(content, 'description');
    const transport = childElement(content, 'transport');
    const media = description && attribute(description, 'media');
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
          direction: readDirection(content),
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
    const channels = Number(attribute(payloadType, 'channels'));
    rtp.push({
      payload,
      codec: attribute(payloadType, 'name'),
      rate: Number(attribute(payloadType, 'clockrate')),
      encoding: channels > 1 ? channels : undefined,
    });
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
  return { payloads: rtp.map(({ payload }) => payload).join(' '), rtp, fmtp, rtcpFb, ext };
}

function readTransport(transport: Element) {
  const fingerprint = childElement(transport, 'fingerprint');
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

/** `senders` says who of the two sends; an offer speaks for its initiator. */
function readDirection(content: Element): Direction {
  switch (content.getAttribute('senders')) {
    case 'initiator':
      return 'sendonly';
    case 'responder':
      return 'recvonly';
    case 'none':
      return 'inactive';
    default:
      return 'sendrecv';
  }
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
      writeMore(builder, content);
      builder.up();
    }
    builder.c('transport', {
      xmlns: JINGLE_ICE_NS,
      ufrag: content.iceUfrag ?? '',
      pwd: content.icePwd ?? '',
    });
    if (content.fingerprint) {
      const { type, hash } = content.fingerprint;
      builder
        .c('fingerprint', { xmlns: JINGLE_DTLS_NS, hash: type, setup: content.setup ?? 'actpass' })
        .t(hash)
        .up();
    }
    if (content.type === 'application') {
      builder
        .c('sctpmap', {
          xmlns: JINGLE_SCTP_NS,
          number: content.sctpPort ?? DEFAULT_SCTP_PORT,
          protocol: 'webrtc-datachannel',
        })
        .up();
    }
    writeCandidates(builder, content.candidates ?? []);
    builder.up().up();
  }
}

function writeRtp(builder: Builder, { rtp, fmtp, rtcpFb, ext }: Content): void {
  for (const { payload, codec, rate, encoding } of rtp) {
    builder.c('payload-type', {
      id: payload,
      name: codec,
      clockrate: rate ?? 0,
      ...(encoding && { channels: encoding }),
    });
    for (const { config } of fmtp.filter(parameters => parameters.payload === payload)) {
      for (const parameter of config.split(';')) {
        const [, name, value] = /^\s*(?:([^=]+)=)?(.*)$/.exec(parameter)!;
        builder.c('parameter', { name: name ?? '', value: value ?? '' }).up();
      }
    }
    for (const { type, subtype } of (rtcpFb ?? []).filter(
      feedback => feedback.payload === payload,
    )) {
      builder.c('rtcp-fb', { xmlns: JINGLE_FEEDBACK_NS, type, ...(subtype && { subtype }) }).up();
    }
    builder.up();
  }
  for (const { value, uri } of ext ?? []) {
    builder.c('rtp-hdrext', { xmlns: JINGLE_HEADER_EXTENSIONS_NS, id: value, uri }).up();
  }
  builder.c('rtcp-mux').up();
}

export function writeCandidates(builder: Builder, candidates: Candidate[]): void {
  candidates.forEach((candidate, index) => {
    const { foundation, component, transport, priority, ip, port, type } = candidate;
    builder
      .c('candidate', {
        id: `${foundation}-${index}`,
        foundation,
        component,
        protocol: transport.toLowerCase(),
        priority,
        ip,
        port,
        type,
        generation: candidate.generation ?? 0,
        network: 0,
        ...(candidate.raddr && { 'rel-addr': candidate.raddr }),
        ...(candidate.rport && { 'rel-port': candidate.rport }),
        ...(candidate.tcptype && { tcptype: candidate.tcptype }),
      })
      .up();
  });
}
