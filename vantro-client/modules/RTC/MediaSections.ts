import { write } from 'sdp-transform';
import type { MediaDescription } from 'sdp-transform';
import { VideoType } from '../../mediaTypes';
import type { Content } from '../jingle/contents';
import type { MediaSource } from './MediaSource';
import type { VantroLocalTrack } from './VantroLocalTrack';

/** One media section of our side's session description, and of the peer connection. */
export type MediaSection =
  | { use: 'data'; mid: string }
  | { use: 'send'; mid: string; mediaType: 'audio' | 'video'; track?: VantroLocalTrack }
  | {
      use: 'receive';
      mid: string;
      mediaType: 'audio' | 'video';
      source?: MediaSource;
      /** Of this source or the one before it. */
      lastSsrc?: number;
    };
export type SendSection = Extract<MediaSection, { use: 'send' }>;
export type ReceiveSection = Extract<MediaSection, { use: 'receive' }>;

export interface CodecPreferences {
  /** In order of preference; what isn't listed comes after. */
  camera: string[];
  desktop: string[];
}

/** What the far end would like to get, in the words of each codec. */
export type SendParameters = Record<'audio' | 'video', Record<string, number>>;

/** https://www.rfc-editor.org/rfc/rfc8843#section-15 */
const SECTION_ID_EXTENSION = 'urn:ietf:params:rtp-hdrext:sdes:mid';

/**
 * What the far end would have to offer for the media engine to do what we want.
 *
 * The bridge has one audio and one video section for everything that it sends and receives. The
 * media engine wants a section for each source. So we write its offer ourselves: the sections are
 * copies of the bridge's own, ours to arrange, and the bridge never hears of them. Sections are
 * never taken out of a description; one that falls free serves the next source of its kind.
 */
export class MediaSections {
  private sections: MediaSection[];
  private version = 0;
  private readonly contents: Content[];

  constructor(
    contents: Content[],
    private readonly codecs: CodecPreferences,
    private readonly parameters: SendParameters,
  ) {
    // Only SSRCs tell sources apart: the far end's packets would name its own section.
    this.contents = contents.map(content => ({
      ...content,
      ext: content.ext?.filter(({ uri }) => uri !== SECTION_ID_EXTENSION),
    }));
    this.sections = contents.map(({ mid, type }) =>
      type === 'audio' || type === 'video'
        ? { use: 'send', mid, mediaType: type }
        : { use: 'data', mid },
    );
  }

  get sending(): SendSection[] {
    return this.sections.filter(section => section.use === 'send');
  }

  get receiving(): ReceiveSection[] {
    return this.sections.filter(section => section.use === 'receive');
  }

  sectionOf(track: VantroLocalTrack): SendSection | undefined {
    return this.sending.find(section => section.track === track);
  }

  /** For a step that may fail. */
  snapshot(): () => void {
    const before = this.sections.map(section => ({ ...section }));
    return () => {
      this.sections = before;
    };
  }

  send(track: VantroLocalTrack): void {
    const free = this.sending.find(
      section => section.mediaType === track.getType() && !section.track,
    );
    if (free) free.track = track;
    else {
      this.sections.push({
        use: 'send',
        mid: `s${this.sections.length}`,
        mediaType: track.getType(),
        track,
      });
    }
  }

  stopSending(track: VantroLocalTrack): void {
    const section = this.sectionOf(track);
    if (section) section.track = undefined;
  }

  /** Sections whose source has gone fall free; the others stay as they are. */
  receive(sources: MediaSource[]): void {
    for (const section of this.receiving) {
      if (section.source && !sources.includes(section.source)) section.source = undefined;
    }
    const received = this.receiving.map(({ source }) => source);
    for (const source of sources) if (!received.includes(source)) this.receiveNew(source);
  }

  private receiveNew(source: MediaSource): void {
    const { mediaType } = source;
    const lastSsrc = source.ssrcs[0];
    // Chromium decodes an SSRC that comes back to its old section, but draws nothing of it.
    const free = this.receiving.find(
      section =>
        section.mediaType === mediaType && !section.source && section.lastSsrc !== lastSsrc,
    );
    if (free) Object.assign(free, { source, lastSsrc });
    else {
      const mid = `r${this.sections.length}`;
      this.sections.push({ use: 'receive', mid, mediaType, source, lastSsrc });
    }
  }

  /** The far end's offer. `isActive` false: the session stands, but nothing is sent. */
  toSdp(isActive: (section: SendSection | ReceiveSection) => boolean = () => true): string {
    this.version += 1;
    return write({
      version: 0,
      origin: {
        username: '-',
        sessionId: 1,
        sessionVersion: this.version,
        netType: 'IN',
        ipVer: 4,
        address: '127.0.0.1',
      },
      name: '-',
      timing: { start: 0, stop: 0 },
      groups: [{ type: 'BUNDLE', mids: this.sections.map(({ mid }) => mid).join(' ') }],
      media: this.sections.map(section => this.describe(section, isActive)),
    });
  }

  private describe(
    section: MediaSection,
    isActive: (section: SendSection | ReceiveSection) => boolean,
  ): MediaDescription {
    const original = this.contents.find(({ mid, type }) =>
      section.use === 'data' ? mid === section.mid : type === section.mediaType,
    )!;
    if (section.use === 'data') return original;
    const media = { ...original, mid: section.mid };
    if (section.use === 'send') {
      if (section.mediaType === 'video') {
        preferCodecs(media, this.codecs[codecList(section.track)]);
      }
      addParameters(media, this.parameters[section.mediaType]);
      return { ...media, direction: section.track && isActive(section) ? 'recvonly' : 'inactive' };
    }
    const { source } = section;
    if (!source || !isActive(section)) return { ...media, direction: 'inactive' };
    // The engine keeps what shares a stream in step: lips and voice, but not a shared screen.
    const isDesktop = source.videoType && source.videoType !== VideoType.CAMERA;
    const stream = `${source.owner.replace(/\W/g, '_') || '-'}${isDesktop ? '-desktop' : ''}`;
    return {
      ...media,
      direction: 'sendonly',
      msid: [{ id: stream, appdata: `${section.mid}-${source.ssrcs[0]}` }],
      ssrcs: source.ssrcs.map(id => ({ id, attribute: 'cname', value: stream })),
      ssrcGroups: source.ssrcGroups.map(({ semantics, ssrcs }) => ({
        semantics,
        ssrcs: ssrcs.join(' '),
      })),
    };
  }
}

function codecList(track: VantroLocalTrack | undefined): keyof CodecPreferences {
  return track && track.videoType !== VideoType.CAMERA ? 'desktop' : 'camera';
}

/** The media engine sends the first codec that it knows. */
function preferCodecs(media: MediaDescription, codecs: string[]): void {
  const rank = ({ codec }: { codec: string }) => {
    const index = codecs.indexOf(codec.toLowerCase());
    return index < 0 ? codecs.length : index;
  };
  media.rtp = [...media.rtp].sort((a, b) => rank(a) - rank(b));
  media.payloads = media.rtp.map(({ payload }) => payload).join(' ');
}

/** Asks the sender for them, whichever codec it takes. */
function addParameters(media: MediaDescription, parameters: Record<string, number>): void {
  const added = Object.entries(parameters).map(([name, value]) => `${name}=${value}`);
  if (!added.length) return;
  const codecs = media.rtp.filter(({ codec }) => codec !== 'rtx').map(({ payload }) => payload);
  const described = media.fmtp.map(({ payload }) => payload);
  media.fmtp = [
    ...media.fmtp.map(({ payload, config }) => ({
      payload,
      config: codecs.includes(payload) ? [config, ...added].join(';') : config,
    })),
    ...codecs
      .filter(payload => !described.includes(payload))
      .map(payload => ({ payload, config: added.join(';') })),
  ];
}
