/*
 * Translates between the source elements of a Jingle description and MediaSource objects. Reading
 * gathers the SSRCs that carry the same name into one source and then hands the SSRC groups to the
 * sources that own their members; writing spreads a source out again into one element for each
 * SSRC, followed by its groups. The medium stands only on the description, so sources have to be
 * written under one of their own medium to be read back unchanged.
 */
import { SOURCE_INFO, CONFERENCING_NS } from '../../../contract/signalling';
import { VideoType } from '../../mediaTypes';
import type { MediaSource } from '../RTC/MediaSource';
import { attributes, childElement, childElements } from './elements';
import { JINGLE_RTP_NS, SOURCES_NS } from './namespaces';
import type { Builder } from './namespaces';

const MAX_SSRC = 2 ** 32 - 1;

/**
 * The sources in one `<description>`. Others wrote them, so what makes no sense is left out: it
 * would spoil the whole description for the media engine.
 */
export function readSources(description: Element): MediaSource[] {
  const mediaType = description.getAttribute('media');
  if (mediaType !== 'audio' && mediaType !== 'video') return [];

  const sources = new Map<string, MediaSource>();
  for (const element of childElements(description, 'source')) {
    const ssrc = readSsrc(element);
    const info = childElement(element, SOURCE_INFO);
    const name = info?.getAttribute('name');
    if (!ssrc || !info || !name) continue;
    const source = sources.get(name);
    // Later elements of the same name add only their SSRC; owner and video type stay those of the
    // first.
    if (source) {
      source.ssrcs.push(ssrc);
      continue;
    }
    const videoType = info.getAttribute('videoType');
    // Video of an unknown or missing type counts as a camera. Audio gets undefined, which
    // attributes() leaves out when the source is written.
    sources.set(name, {
      name,
      owner: info.getAttribute('owner') ?? '',
      mediaType,
      videoType:
        mediaType === 'video'
          ? (Object.values(VideoType).find(type => type === videoType) ?? VideoType.CAMERA)
          : undefined,
      ssrcs: [ssrc],
      ssrcGroups: [],
    });
  }

  // Groups come second, since they can be matched only when all SSRCs are known. With sources
  // owning 1, 2 and 3, 4, a group of 2 and 3 fits neither and is dropped.
  for (const element of childElements(description, 'ssrc-group')) {
    const semantics = element.getAttribute('semantics');
    const ssrcs = childElements(element, 'source').map(readSsrc);
    const source = [...sources.values()].find(({ ssrcs: own }) =>
      ssrcs.every(ssrc => ssrc !== undefined && own.includes(ssrc)),
    );
    // A group without members would match the first source, as every() holds for an empty list;
    // the length check keeps it out, along with groups of one. The pattern keeps spaces and line
    // breaks out of the semantics.
    if (source && ssrcs.length > 1 && semantics && /^[\w-]+$/.test(semantics)) {
      source.ssrcGroups.push({ semantics, ssrcs: ssrcs as number[] });
    }
  }
  return [...sources.values()];
}

function readSsrc(element: Element): number | undefined {
  // Number() makes 0 of a missing or empty attribute and NaN of most other text, and neither
  // passes the checks below.
  const ssrc = Number(element.getAttribute('ssrc'));
  return Number.isInteger(ssrc) && ssrc > 0 && ssrc <= MAX_SSRC ? ssrc : undefined;
}

/** Into the `<description>` at which the builder stands. */
export function writeSources(builder: Builder, sources: MediaSource[]): void {
  // c() steps into the new element and up() steps out of it, so they must balance for the builder
  // to end where it began.
  for (const { name, owner, videoType, ssrcs, ssrcGroups } of sources) {
    for (const ssrc of ssrcs) {
      builder
        .c('source', attributes({ xmlns: SOURCES_NS, ssrc }))
        .c(SOURCE_INFO, attributes({ xmlns: CONFERENCING_NS, name, owner, videoType }))
        .up()
        .up();
    }
    for (const group of ssrcGroups) {
      builder.c('ssrc-group', { xmlns: SOURCES_NS, semantics: group.semantics });
      for (const ssrc of group.ssrcs) builder.c('source', attributes({ ssrc })).up();
      builder.up();
    }
  }
}

/** One `<description>` a medium, as `<sources-added>` and `<sources-removed>` hold them. */
export function writeSourcesByMedium(builder: Builder, sources: MediaSource[]): void {
  for (const media of ['audio', 'video'] as const) {
    const ofMedium = sources.filter(({ mediaType }) => mediaType === media);
    if (!ofMedium.length) continue;
    builder.c('description', { xmlns: JINGLE_RTP_NS, media });
    writeSources(builder, ofMedium);
    builder.up();
  }
}
