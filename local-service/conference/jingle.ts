/*
 * Translates between the Jingle XML of signalling and the bridge's transport and source objects.
 * Going out, an offer becomes audio, video and data contents over one bundled transport, and
 * changed sources become a description per medium. Coming in, descriptions become sources and the
 * first content's transport becomes ICE and DTLS parameters. Both of these readers throw a
 * `StanzaError` on values that break their rules, so that the rest of the service gets them in the
 * expected form.
 */
import type { Element } from 'ltx';
import type { SourceVideoType } from '../../contract/bridgeChannel';
import {
  BRIDGE_SESSION,
  CONFERENCING_NS,
  RESTART_REQUEST,
  SOURCE_INFO,
} from '../../contract/signalling';
import type { Transport } from '../bridge/ClientConnection';
import type { Source } from '../bridge/Source';
import { AUDIO_LEVEL_EXTENSION } from '../bridge/rtp';
import { StanzaError, xml } from './stanzas';

export const JINGLE_NS = 'urn:xmpp:jingle:1';
const RTP_NS = 'urn:xmpp:jingle:apps:rtp:1';
const FEEDBACK_NS = 'urn:xmpp:jingle:apps:rtp:rtcp-fb:0';
const EXTENSIONS_NS = 'urn:xmpp:jingle:apps:rtp:rtp-hdrext:0';
const SOURCES_NS = 'urn:xmpp:jingle:apps:rtp:ssma:0';
const ICE_NS = 'urn:xmpp:jingle:transports:ice-udp:1';
const DTLS_NS = 'urn:xmpp:jingle:apps:dtls:0';
const SCTP_NS = 'urn:xmpp:jingle:transports:dtls-sctp:1';
const GROUPING_NS = 'urn:xmpp:jingle:apps:grouping:0';

const AUDIO = [
  {
    id: 111,
    name: 'opus',
    clockrate: 48_000,
    channels: 2,
    parameters: { minptime: 10, useinbandfec: 1 },
  },
];
/**
 * Each codec is followed by its retransmission type under the next number: VP8 at 96 brings rtx at
 * 97 with `apt` 96. A codec added here must therefore leave the number after its own free.
 */
const VIDEO = [
  { id: 96, name: 'VP8', parameters: {} },
  { id: 98, name: 'VP9', parameters: { 'profile-id': 0 } },
  {
    id: 102,
    name: 'H264',
    parameters: {
      'level-asymmetry-allowed': 1,
      'packetization-mode': 1,
      'profile-level-id': '42e01f',
    },
  },
  { id: 45, name: 'AV1', parameters: {} },
].flatMap(codec => [
  { ...codec, clockrate: 90_000, channels: undefined },
  // Retransmissions (RFC 4588) have a payload type of their own.
  {
    id: codec.id + 1,
    name: 'rtx',
    clockrate: 90_000,
    channels: undefined,
    parameters: { apt: codec.id },
  },
]);
/**
 * A type and an optional subtype, split at the space when written: 'nack pli' gives type nack and
 * subtype pli, while plain 'nack' has no subtype.
 */
const VIDEO_FEEDBACK = ['nack', 'nack pli', 'ccm fir', 'goog-remb'];

/**
 * In a bundle an id must mean the same extension for every medium, so the two ids have to differ.
 */
const EXTENSIONS = {
  audio: { id: AUDIO_LEVEL_EXTENSION, uri: 'urn:ietf:params:rtp-hdrext:ssrc-audio-level' },
  video: { id: 2, uri: 'urn:3gpp:video-orientation' },
};

export interface Offer {
  transport: Transport;
  port: number;
  sources: Source[];
}

/** The children of a session-initiate's `<jingle>`. */
export function writeOffer({ transport, port, sources }: Offer): Element[] {
  // The data content has no description, and its name is what makes `writeTransport` add the SCTP
  // map.
  const content = (name: string, description?: Element) =>
    xml(
      'content',
      { creator: 'initiator', name, senders: 'both' },
      description,
      writeTransport(transport, port, name === 'data'),
    );
  // BUNDLE refers to contents by name, so the names in the group must match those of the contents
  // that follow.
  return [
    xml(
      'group',
      { xmlns: GROUPING_NS, semantics: 'BUNDLE' },
      ...['audio', 'video', 'data'].map(name => xml('content', { name })),
    ),
    content('audio', writeDescription('audio', sources)),
    content('video', writeDescription('video', sources)),
    content('data'),
    xml(BRIDGE_SESSION, { xmlns: CONFERENCING_NS, region: 'local' }),
  ];
}

function writeDescription(media: 'audio' | 'video', sources: Source[]): Element {
  // Feedback is offered for the real video codecs only, neither for audio nor for rtx.
  const payloadTypes = (media === 'audio' ? AUDIO : VIDEO).map(
    ({ id, name, clockrate, channels, parameters }) =>
      xml(
        'payload-type',
        { id, name, clockrate, channels },
        ...Object.entries(parameters).map(([key, value]) => xml('parameter', { name: key, value })),
        ...(media === 'video' && name !== 'rtx' ? VIDEO_FEEDBACK : []).map(feedback => {
          const [type, subtype] = feedback.split(' ');
          return xml('rtcp-fb', { xmlns: FEEDBACK_NS, type, subtype });
        }),
      ),
  );
  return xml(
    'description',
    { xmlns: RTP_NS, media },
    ...payloadTypes,
    xml('rtp-hdrext', { xmlns: EXTENSIONS_NS, ...EXTENSIONS[media] }),
    xml('rtcp-mux'),
    ...writeSources(sources.filter(source => source.media === media)),
  );
}

function writeTransport({ ufrag, pwd, fingerprint }: Transport, port: number, isData: boolean) {
  // Every content repeats the same credentials and candidate, as all of them share one transport.
  // With `actpass` the answering client chooses its DTLS role.
  return xml(
    'transport',
    { xmlns: ICE_NS, ufrag, pwd },
    xml(
      'fingerprint',
      { xmlns: DTLS_NS, hash: fingerprint.hash, setup: 'actpass' },
      fingerprint.value,
    ),
    isData
      ? xml('sctpmap', { xmlns: SCTP_NS, number: 5000, protocol: 'webrtc-datachannel' })
      : undefined,
    xml('candidate', {
      id: 'bridge',
      foundation: 1,
      component: 1,
      protocol: 'udp',
      priority: 2113937151,
      ip: '127.0.0.1',
      port,
      type: 'host',
      generation: 0,
      network: 0,
    }),
  );
}

/** One `<description>` a medium, as the changes of sources hold them. */
export function writeSourceDescriptions(sources: Source[]): Element[] {
  return (['audio', 'video'] as const).flatMap(media => {
    const ofMedium = sources.filter(source => source.media === media);
    // A medium without sources gets no element at all, so a change of audio alone yields a single
    // description.
    if (!ofMedium.length) return [];
    return xml('description', { xmlns: RTP_NS, media }, ...writeSources(ofMedium));
  });
}

/**
 * Writes one element for each SSRC, repeating the name and owner. A source with SSRCs 11 and 12
 * gives two elements and then a group that ties them together.
 */
function writeSources(sources: Source[]): Element[] {
  return sources.flatMap(({ name, owner, videoType, ssrcs }) => {
    const elements = ssrcs.map(ssrc =>
      xml(
        'source',
        { xmlns: SOURCES_NS, ssrc },
        xml(SOURCE_INFO, { xmlns: CONFERENCING_NS, name, owner, videoType }),
      ),
    );
    if (ssrcs.length === 1) return elements;
    // The order is kept as it was read: in an FID group the original stream comes first and its
    // retransmission second.
    const grouped = ssrcs.map(ssrc => xml('source', { ssrc }));
    return [...elements, xml('ssrc-group', { xmlns: SOURCES_NS, semantics: 'FID' }, ...grouped)];
  });
}

const VIDEO_TYPES: SourceVideoType[] = ['camera', 'desktop', 'desktop_high_fps'];

/** The sources that `owner` describes; whom they belong to isn't his to say. */
export function readSources(descriptions: Element[], owner: string): Source[] {
  // Keyed by name, so that the elements of one source come together even when they are spread over
  // several descriptions.
  const sources = new Map<string, Source>();
  for (const description of descriptions) {
    // Any value but 'audio' counts as video, and the name must then carry a v.
    const media = description.attrs.media === 'audio' ? 'audio' : 'video';
    for (const element of description.getChildren('source', SOURCES_NS)) {
      const { name, videoType } = element.getChild(SOURCE_INFO, CONFERENCING_NS)?.attrs ?? {};
      const ssrc = Number(element.attrs.ssrc);
      // A missing attribute becomes NaN and fails the integer check; 0 is refused along with
      // numbers above 4294967295.
      if (!Number.isInteger(ssrc) || ssrc < 1 || ssrc > 0xffffffff) {
        throw new StanzaError('bad-request', 'An SSRC is a number of 32 bits');
      }
      // For the owner ab12, a video source may be called ab12-v0 up to ab12-v999; ab12-a0 would
      // fit only under audio.
      if (!new RegExp(`^${owner}-${media[0]}\\d{1,3}$`).test(name)) {
        throw new StanzaError('not-allowed', 'The source is not named after its sender');
      }
      // A repeated name adds an SSRC to the source already read: two elements named ab12-v0 with
      // 11 and 12 end as `[11, 12]`. The video type of the first one stays.
      const known = sources.get(name);
      if (known) known.ssrcs.push(ssrc);
      else {
        // A video source whose type is missing or not in the list counts as a camera.
        const type = media === 'video' ? 'camera' : undefined;
        sources.set(name, {
          name,
          owner,
          media,
          ssrcs: [ssrc],
          videoType: VIDEO_TYPES.find(known => known === videoType) ?? type,
        });
      }
    }
  }
  return [...sources.values()];
}

/**
 * Looks at direct children only, so the parent has to be the element that immediately holds the
 * descriptions.
 */
export const descriptionsIn = (parent: Element): Element[] =>
  parent.getChildren('description', RTP_NS);

/** The client's side of the transport, which is the same for all contents. */
export function readTransport(jingle: Element): Transport {
  // Reading the first content is enough because the offer bundles them all.
  const transport = jingle.getChild('content')?.getChild('transport', ICE_NS);
  const fingerprint = transport?.getChild('fingerprint', DTLS_NS);
  const ufrag = transport?.attrs.ufrag ?? '';
  const pwd = transport?.attrs.pwd ?? '';
  const hash = fingerprint?.attrs.hash ?? '';
  const value = fingerprint?.getText().trim() ?? '';
  // These become lines of a description.
  if (!/^[\w+/]+ [\w+/]+ [\w-]+ [\dA-F:]+$/i.test(`${ufrag} ${pwd} ${hash} ${value}`)) {
    // The pattern admits no line break in any of the four values, so none of them can spill over
    // into a further line of that description.
    throw new StanzaError('bad-request', 'The transport is incomplete');
  }
  return { ufrag, pwd, fingerprint: { hash, value } };
}

/** For the journal. */
export function summariseJingle(jingle: Element) {
  const reason = jingle.getChild('reason');
  // The reason is the name of a child element, with `<text>` set aside:
  // `<reason><connectivity-error/></reason>` is noted as connectivity-error.
  return {
    action: jingle.attrs.action,
    reason: reason?.getChildElements().find(({ name }) => name !== 'text')?.name,
    text: reason?.getChildText('text') ?? undefined,
    isRestart: !!jingle.getChild(RESTART_REQUEST, CONFERENCING_NS),
  };
}
