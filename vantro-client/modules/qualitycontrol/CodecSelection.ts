/*
 * Works out the order of codecs for sending video, kept apart for p2p and vorlix sessions. The
 * settings are cut down at construction to what the engine supports; a selection then drops what
 * some other participant or the visitors can't read and hands the rest to the session. When an
 * encoder has too much to do, the stored preferences themselves are changed and the selection runs
 * again, so later selections keep to the simpler codecs too.
 */
import type { VantroConference } from '../../VantroConference';
import { CodecMimeType, MediaType, VideoType } from '../../mediaTypes';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import type { JingleMediaSession } from '../jingle/JingleMediaSession';
import { browser } from '../util/EngineCapabilities';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/qualitycontrol/CodecSelection');

export type SessionKind = 'vorlix' | 'p2p';

export interface CodecSettings {
  preferenceOrder?: CodecMimeType[];
  /**
   * Taken out after the preferred codec is put in, so it wins if both name the same one.
   */
  disabledCodec?: CodecMimeType;
  /**
   * Goes to the front of the order, whether or not preferenceOrder contains it.
   */
  preferredCodec?: CodecMimeType;
  screenshareCodec?: CodecMimeType;
  /**
   * Matters in Firefox only, where AV1 is dropped unless this is set.
   */
  enableAV1ForFF?: boolean;
}

/** VP8 first: it costs a phone the least, and most have no hardware for the newer ones. */
const DEFAULT_PREFERENCE_ORDER = [
  CodecMimeType.VP8,
  CodecMimeType.VP9,
  CodecMimeType.H264,
  CodecMimeType.AV1,
];

const byComplexity = [
  CodecMimeType.AV1,
  CodecMimeType.VP9,
  CodecMimeType.H264,
  CodecMimeType.VP8,
] as const;

/** The most work for the encoder first. */
export const VIDEO_CODECS_BY_COMPLEXITY: Record<VideoType, readonly CodecMimeType[]> = {
  [VideoType.CAMERA]: byComplexity,
  [VideoType.DESKTOP]: byComplexity,
  [VideoType.DESKTOP_HIGH_FPS]: byComplexity,
};

/** In which codec we send video: one that this device can write and everybody else can read. */
export class CodecSelection {
  private readonly preferences: Record<SessionKind, CodecMimeType[]>;
  private readonly screenshareCodecs: Partial<Record<SessionKind, CodecMimeType>>;
  /**
   * Undefined until the visitors' codecs are announced; from then on the list counts like that of
   * one more participant.
   */
  private visitorCodecs: readonly string[] | undefined;

  constructor(
    private readonly conference: VantroConference,
    { vorlix, p2p }: Record<SessionKind, CodecSettings>,
  ) {
    const supported = supportedCodecs();
    const isSupported = (codec: CodecMimeType | undefined) => !!codec && supported.includes(codec);
    this.preferences = {
      vorlix: orderOfPreference(vorlix).filter(isSupported),
      p2p: orderOfPreference(p2p).filter(isSupported),
    };
    this.screenshareCodecs = {
      vorlix: isSupported(vorlix.screenshareCodec) ? vorlix.screenshareCodec : undefined,
      p2p: isSupported(p2p.screenshareCodec) ? p2p.screenshareCodec : undefined,
    };
  }

  getCodecPreferenceList(kind: SessionKind): CodecMimeType[] {
    return this.preferences[kind];
  }

  getScreenshareCodec(kind: SessionKind): CodecMimeType | undefined {
    return this.screenshareCodecs[kind];
  }

  selectPreferredCodec(session: JingleMediaSession | undefined): void {
    if (!session) return;
    const kind = session.isP2P ? 'p2p' : 'vorlix';
    const readers = this.codecsOfOthers();
    // If one participant reads vp9 and vp8 and another only vp8, just vp8 is left. When nobody has
    // announced codecs, every() holds for the empty list and the preferences go out as they are.
    const isReadable = (codec: CodecMimeType) => readers.every(codecs => codecs.includes(codec));
    const codecs = this.preferences[kind].filter(isReadable);
    const screenshareCodec = this.screenshareCodecs[kind];
    session
      .setVideoCodecs(
        // Every browser has it (https://www.rfc-editor.org/rfc/rfc7742#section-5).
        codecs.length ? codecs : [CodecMimeType.VP8],
        screenshareCodec && isReadable(screenshareCodec) ? screenshareCodec : undefined,
      )
      .catch(error => logger.warn('The video codecs stay as they are:', error));
  }

  updateVisitorCodecs(codecs: readonly string[] | undefined): void {
    this.visitorCodecs = codecs;
    this.selectPreferredCodec(this.conference.vorlixJingleSession);
  }

  /** Less work for the encoder than this codec makes. */
  changeCodecPreferenceOrder(track: VantroLocalTrack, codec: string): void {
    const session = this.conference.getActiveMediaSession();
    if (!session) return;
    const kind = session.isP2P ? 'p2p' : 'vorlix';
    const order = VIDEO_CODECS_BY_COMPLEXITY[track.getVideoType() ?? VideoType.CAMERA];
    // For vp9 this leaves h264 and vp8. A codec that isn't in the list has the index -1, so the
    // slice starts at 0 and holds the whole list.
    const simpler = order.slice(order.indexOf(codec as CodecMimeType) + 1);
    const preferences = this.preferences[kind];
    const better = preferences.filter(other => simpler.includes(other));
    // Without a simpler codec among the preferences the order stays, and the session isn't
    // bothered.
    if (!better.length) return;
    if (track.getVideoType() === VideoType.CAMERA) {
      const rest = preferences.filter(other => !simpler.includes(other));
      // Moving away from vp9, the order vp9, vp8, h264, av1 becomes vp8, h264, vp9, av1. The
      // heavier codecs stay at the end, for the case that others can't read the simpler ones.
      this.preferences[kind] = [...better, ...rest];
    } else {
      // A screen share has a single codec and no order, so it gets the simpler one that is
      // preferred most.
      this.screenshareCodecs[kind] = better[0];
    }
    this.selectPreferredCodec(session);
  }

  /** Whoever doesn't say what he can read isn't asked. */
  private codecsOfOthers(): (readonly string[])[] {
    const announced = this.conference.getParticipants().map(participant => {
      const info = this.conference._signalingLayer.getPeerMediaInfo(
        participant.getId(),
        MediaType.VIDEO,
      );
      // The list wins over the single codec. With neither, the result is empty and is filtered out
      // below; left in, it would make every codec unreadable.
      return info?.codecList ?? (info?.codecType ? [info.codecType] : []);
    });
    return [...announced, this.visitorCodecs ?? []].filter(codecs => codecs.length);
  }
}

function orderOfPreference(settings: CodecSettings): CodecMimeType[] {
  const { preferenceOrder, preferredCodec, disabledCodec, enableAV1ForFF } = settings;
  // A Set keeps the first place of a duplicate: with vp9 preferred, the default order becomes vp9,
  // vp8, h264, av1.
  const order = new Set([
    ...(preferredCodec ? [preferredCodec] : []),
    ...(preferenceOrder ?? DEFAULT_PREFERENCE_ORDER),
  ]);
  if (disabledCodec) order.delete(disabledCodec);
  if (browser.isFirefox() && !enableAV1ForFF) order.delete(CodecMimeType.AV1);
  return [...order];
}

/** All of them where the engine doesn't tell. */
function supportedCodecs(): readonly string[] {
  // The types come as video/VP9 and are cut down to vp9, the form in which codecs are compared
  // here. Both a missing getCapabilities and an answer of null lead to the full list.
  const capabilities =
    typeof RTCRtpSender === 'undefined' ? undefined : RTCRtpSender.getCapabilities?.('video');
  return (
    capabilities?.codecs.map(({ mimeType }) => mimeType.replace('video/', '').toLowerCase()) ??
    byComplexity
  );
}
