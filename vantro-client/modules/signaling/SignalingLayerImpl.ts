/*
 * Keeps the mute state and video type of local and remote sources in step with the presence of a
 * chat room. Local changes are stored by source name and published together as one JSON element;
 * without a room they wait until `setChatRoom` supplies one. Incoming presence is parsed into a
 * map for each endpoint, compared with the previous map, and the differences go out as signaling
 * events. Endpoints that send no such element are served from the older per-medium elements
 * instead. Which endpoint owns an SSRC is kept separately and doesn't come from presence.
 */
import { XMPPEvents } from '../../events';
import { MediaType, VideoType } from '../../mediaTypes';
import { FeatureFlags } from '../util/FeatureFlags';
import { getLogger } from '../util/logger';
import type { ChatRoom, PresenceNode } from '../xmpp/ChatRoom';
import { resourceOf } from '../xmpp/jid';
import { textOf } from '../xmpp/readPresence';
import { SignalingEvents } from './SignalingEvents';
import type { PeerMediaInfo, SourceInfo } from './SignalingLayer';
import { SignalingLayer } from './SignalingLayer';
import { getMediaTypeFromSourceName } from './sourceNames';

const logger = getLogger('modules/xmpp/SignalingLayerImpl');

export const SOURCE_INFO_PRESENCE_ELEMENT = 'SourceInfo';

interface RemoteSource extends SourceInfo {
  sourceName: string;
}

/** The state of all sources, carried by the presence of their owners. */
export class SignalingLayerImpl extends SignalingLayer {
  private chatRoom?: ChatRoom;
  /** By source name. Entries stay, so a source that went away is known to be muted. */
  private readonly localSources = new Map<string, Partial<SourceInfo>>();
  /** By endpoint id, then by source name. */
  private readonly remoteSources = new Map<string, ReadonlyMap<string, RemoteSource>>();
  /**
   * Filled by `setSSRCOwner` alone. A member who leaves keeps these entries until
   * `updateSsrcOwnersOnLeave` or `removeSSRCOwners` is called.
   */
  private readonly ssrcOwners = new Map<number, { endpointId: string; sourceName: string }>();

  /**
   * Detaches from the old room before the new one is stored, so one layer never follows two rooms.
   * Passing undefined only detaches. Local sources set before there was a room are published at
   * the end.
   */
  setChatRoom(room: ChatRoom | undefined): void {
    if (this.chatRoom) {
      for (const [name, listener] of this.presenceListeners) {
        this.chatRoom.removePresenceListener(name, listener);
      }
      this.chatRoom.removeEventListener(XMPPEvents.MUC_MEMBER_LEFT, this.forgetMember);
    }
    this.chatRoom = room;
    if (!room) return;
    for (const [name, listener] of this.presenceListeners) room.addPresenceListener(name, listener);
    room.addEventListener(XMPPEvents.MUC_MEMBER_LEFT, this.forgetMember);
    this.publishLocalSources();
  }

  /**
   * Publishes even when the value is the same as before; the room's answer is passed on to the
   * caller.
   */
  override setTrackMuteStatus(sourceName: string, muted: boolean): boolean {
    this.localSource(sourceName).muted = muted;
    logger.debug('Mute state of', sourceName, muted);
    return this.publishLocalSources();
  }

  override setTrackVideoType(sourceName: string, videoType: VideoType): boolean {
    const source = this.localSource(sourceName);
    // A camera is stored as no type at all, so choosing the camera gets past this check and
    // publishes again, whereas repeating another type, such as the desktop, stops here.
    if (source.videoType === videoType) return false;
    // A camera goes without saying.
    if (videoType === VideoType.CAMERA) delete source.videoType;
    else source.videoType = videoType;
    return this.publishLocalSources();
  }

  /**
   * Answers from the best knowledge at hand: nothing without a stored presence, the older elements
   * for those who announce no sources, the named source if there is one, and otherwise a muted
   * default. For video that default also carries the codecs from the participant's properties.
   */
  override getPeerMediaInfo(
    owner: string,
    mediaType: MediaType,
    sourceName?: string,
  ): PeerMediaInfo | undefined {
    const { chatRoom } = this;
    if (!chatRoom?.getLastPresence(owner)) {
      logger.warn(`getPeerMediaInfo - no presence stored for: ${owner}`);
      return undefined;
    }
    if (!this.announcesSources(owner)) return chatRoom.getMediaPresenceInfo(owner, mediaType);
    if (sourceName) return this.getPeerSourceInfo(owner, sourceName);
    if (mediaType !== MediaType.VIDEO) return { muted: true };
    const properties = chatRoom.getParticipantProperties(owner);
    const codecList = properties.get('codecList');
    // `codecType` is consulted only if there is no `codecList`. An empty list is handled apart
    // because `''.split(',')` gives `['']`, a codec without a name.
    return codecList === undefined
      ? { muted: true, codecType: properties.get('codecType') }
      : { muted: true, codecList: codecList ? codecList.split(',') : [] };
  }

  /**
   * Undefined means that this endpoint has no announced sources on record. Once it has, a source
   * missing from its latest presence counts as muted, with the camera as type if its name says
   * video.
   */
  override getPeerSourceInfo(owner: string, sourceName: string): SourceInfo | undefined {
    const sources = this.remoteSources.get(owner);
    if (!sources) return undefined;
    const isVideo = readMediaType(sourceName) === MediaType.VIDEO;
    const unknown = { muted: true, videoType: isVideo ? VideoType.CAMERA : undefined };
    return sources.get(sourceName) ?? unknown;
  }

  override getSSRCOwner(ssrc: number): string | undefined {
    return this.ssrcOwners.get(ssrc)?.endpointId;
  }

  override getTrackSourceName(ssrc: number): string | undefined {
    return this.ssrcOwners.get(ssrc)?.sourceName;
  }

  override setSSRCOwner(ssrc: number, endpointId: string, sourceName: string): void {
    if (typeof ssrc !== 'number') throw new TypeError(`SSRC(${ssrc}) must be a number`);
    const before = this.ssrcOwners.get(ssrc);
    // Setting the same owner and source again is silent. A different one is logged and then
    // replaces the old entry all the same; the flag decides only how loud the log is.
    if (before && (before.endpointId !== endpointId || before.sourceName !== sourceName)) {
      const level = FeatureFlags.isSsrcRewritingSupported() ? 'debug' : 'error';
      logger[level](
        `SSRC owner re-assigned from ${before.endpointId}(source-name=${before.sourceName}) to ` +
          `${endpointId}(source-name=${sourceName})`,
      );
    }
    this.ssrcOwners.set(ssrc, { endpointId, sourceName });
  }

  override removeSSRCOwners(ssrcs: number[] = []): void {
    for (const ssrc of ssrcs) this.ssrcOwners.delete(ssrc);
  }

  override updateSsrcOwnersOnLeave(endpointId: string): void {
    // One endpoint can own several SSRCs, so the loop runs to the end. A `Map` allows the current
    // entry to be deleted while it is iterated.
    for (const [ssrc, owner] of this.ssrcOwners) {
      if (owner.endpointId === endpointId) this.ssrcOwners.delete(ssrc);
    }
  }

  /**
   * Creates the entry on first use and returns the stored object itself, so callers change it in
   * place and then publish.
   */
  private localSource(sourceName: string): Partial<SourceInfo> {
    const source = this.localSources.get(sourceName) ?? {};
    this.localSources.set(sourceName, source);
    return source;
  }

  /**
   * Sends the whole map each time, since the element replaces the previous one. An unmuted camera
   * becomes `{"1a2b3c4d-v0":{"muted":false}}`. False without a room means that the state is merely
   * kept for later.
   */
  private publishLocalSources(): boolean {
    if (!this.chatRoom) return false;
    return this.chatRoom.addOrReplaceInPresence(SOURCE_INFO_PRESENCE_ELEMENT, {
      value: JSON.stringify(Object.fromEntries(this.localSources)),
    });
  }

  /** Those who do are no longer asked for the older elements, one for each medium. */
  private announcesSources(endpointId: string): boolean {
    const presence = this.chatRoom?.getLastPresence(endpointId) ?? [];
    return textOf(presence, SOURCE_INFO_PRESENCE_ELEMENT) !== undefined;
  }

  /**
   * The new map replaces the old one before the first event, so a listener that asks
   * `getPeerSourceInfo` gets the new state. Sources missing from the new presence cause no event.
   */
  private readonly followSources = ({ value }: PresenceNode, endpointId: string): void => {
    const before = this.remoteSources.get(endpointId);
    const sources = readSources(value);
    this.remoteSources.set(endpointId, sources);

    for (const { sourceName, muted, videoType } of sources.values()) {
      const known = before?.get(sourceName);
      // For a source seen for the first time `known` is undefined, so `muted: false` counts as a
      // change too. An audio source has no video type before or after, hence no video type event.
      const isMuteChanged = known?.muted !== muted;
      const isVideoTypeChanged = known?.videoType !== videoType;
      if (!isMuteChanged && !isVideoTypeChanged) continue;
      // Nobody mutes a track but the one who sends it.
      const isOwn = sourceName.startsWith(`${endpointId}-`);
      const { eventEmitter } = this;
      if (isOwn && isMuteChanged) {
        eventEmitter.emit(SignalingEvents.SOURCE_MUTED_CHANGED, sourceName, muted);
      }
      if (isOwn && isVideoTypeChanged) {
        eventEmitter.emit(SignalingEvents.SOURCE_VIDEO_TYPE_CHANGED, sourceName, videoType);
      }
      // Goes out for sources named after somebody else as well, where it is the only event.
      eventEmitter.emit(SignalingEvents.SOURCE_UPDATED, sourceName, endpointId, muted, videoType);
    }
  };

  /**
   * Makes one listener for each medium. Whatever text isn't exactly `true` counts as unmuted.
   */
  private followPeerMute(mediaType: MediaType) {
    return (node: PresenceNode, endpointId: string): void => {
      // Looks at the stored presence rather than at `remoteSources`, because this element can be
      // handled before `followSources` has seen the `SourceInfo` beside it.
      if (this.announcesSources(endpointId)) return;
      const muted = node.value === 'true';
      this.eventEmitter.emit(SignalingEvents.PEER_MUTED_CHANGED, endpointId, mediaType, muted);
    };
  }

  private readonly followPeerVideoType = (node: PresenceNode, endpointId: string): void => {
    if (this.announcesSources(endpointId)) return;
    this.eventEmitter.emit(SignalingEvents.PEER_VIDEO_TYPE_CHANGED, endpointId, node.value);
  };

  /**
   * The resource part of the address is the endpoint id under which the sources are filed. If the
   * member comes back, its sources count as new and are reported again.
   */
  private readonly forgetMember = (jid: string): void => {
    this.remoteSources.delete(resourceOf(jid) ?? '');
  };

  /**
   * Built once, so `setChatRoom` removes the very functions that it added. It has to stay below
   * `followPeerVideoType` and `followSources`: fields are initialized in order, and further up
   * those two would still be undefined.
   */
  private readonly presenceListeners = [
    ['audiomuted', this.followPeerMute(MediaType.AUDIO)],
    ['videomuted', this.followPeerMute(MediaType.VIDEO)],
    ['videoType', this.followPeerVideoType],
    [SOURCE_INFO_PRESENCE_ELEMENT, this.followSources],
  ] as const;
}

/** Another participant made the name up. */
function readMediaType(sourceName: string): MediaType | undefined {
  try {
    return getMediaTypeFromSourceName(sourceName);
  } catch (error) {
    logger.warn('Ignored a source:', error);
    return undefined;
  }
}

/** Another participant wrote it, so it can be anything. */
function readSources(text: string): Map<string, RemoteSource> {
  const sources = new Map<string, RemoteSource>();
  // An array gets through `parseRecord` too, but its keys are `0`, `1` and so on, which have no
  // hyphen and are skipped like other unreadable names.
  for (const [sourceName, entry] of Object.entries(parseRecord(text))) {
    const mediaType = readMediaType(sourceName);
    if (!mediaType) continue;
    // An entry of null, or one without `muted`, describes an unmuted source; only a source that
    // isn't listed at all counts as muted.
    const { muted, videoType } = (entry ?? {}) as Record<string, unknown>;
    const shown = typeof videoType === 'string' ? (videoType as VideoType) : VideoType.CAMERA;
    sources.set(sourceName, {
      sourceName,
      muted: Boolean(muted),
      videoType: mediaType === MediaType.VIDEO ? shown : undefined,
    });
  }
  return sources;
}

function parseRecord(text: string): object {
  try {
    const parsed: unknown = JSON.parse(text);
    // `typeof null` is `object`, so the second check is what keeps null away from
    // `Object.entries`, which would throw.
    return typeof parsed === 'object' && parsed ? parsed : {};
  } catch {
    return {};
  }
}
