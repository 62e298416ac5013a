/*
 * Holds what is known of one remote member: identity, role, features, properties, tracks and
 * announced sources. It is filled in from outside, largely through setters, and setProperty() is
 * the one method that emits an event, which it does on the conference's emitter. Tracks and
 * sources are separate records: the mute questions are answered from `tracks`, not from what
 * _setSources() stored.
 */
import type { VantroConference } from './VantroConference';
import { VantroConferenceEvents } from './events';
import { MediaType } from './mediaTypes';
import type { VideoType } from './mediaTypes';
import type { VantroRemoteTrack } from './modules/RTC/VantroRemoteTrack';
import { resourceOf } from './modules/xmpp/jid';

/** A media source as its owner announces it. */
export interface AnnouncedSource {
  muted: boolean;
  videoType?: VideoType;
}

/** One remote member of a conference. */
export class VantroParticipant {
  /** The endpoint id, by which everybody in the conference knows the participant. */
  readonly id: string | undefined;
  supportsDTMF = false;
  readonly tracks: VantroRemoteTrack[] = [];
  private role = 'none';
  private readonly properties: Map<string, unknown>;
  private features = new Set<string>();
  private readonly sources = new Map<MediaType, Map<string, AnnouncedSource>>();
  private botType?: string;
  private connectionJid?: string;

  constructor(
    private readonly jid: string,
    private readonly conference: VantroConference,
    public displayName?: string,
    private readonly hidden?: boolean,
    private readonly statsID?: string,
    private readonly status?: string,
    private readonly identity?: { user?: Record<string, unknown> },
    private replacing?: boolean,
    private replaced?: boolean,
    private silent?: boolean,
  ) {
    // Set before the properties are read, as getId() looks here. The properties become a Map of
    // this participant's own, empty if the conference has no room, and filling it emits no events.
    this.id = resourceOf(jid);
    // The presence that announces somebody tells all this already, so he never stands there unnamed.
    this.properties = new Map(conference.room?.getParticipantProperties(this.getId()));
  }

  getId(): string {
    return this.id ?? '';
  }

  getJid(): string {
    return this.jid;
  }

  getConference(): VantroConference {
    return this.conference;
  }

  getDisplayName(): string | undefined {
    return this.displayName;
  }

  getStatsID(): string | undefined {
    return this.statsID;
  }

  getStatus(): string | undefined {
    return this.status;
  }

  getIdentity(): { user?: Record<string, unknown> } | undefined {
    return this.identity;
  }

  getConnectionJid(): string | undefined {
    return this.connectionJid;
  }

  setConnectionJid(jid: string | undefined): void {
    this.connectionJid = jid;
  }

  getRole(): string {
    return this.role;
  }

  setRole(role: string): void {
    this.role = role;
  }

  isModerator(): boolean {
    return this.role === 'moderator';
  }

  getBotType(): string | undefined {
    return this.botType;
  }

  setBotType(botType: string | undefined): void {
    this.botType = botType;
  }

  isHidden(): boolean | undefined {
    return this.hidden;
  }

  isHiddenFromRecorder(): boolean {
    // The string 'true' is what counts; a boolean true gives false.
    return this.identity?.user?.['hidden-from-recorder'] === 'true';
  }

  isReplacing(): boolean | undefined {
    return this.replacing;
  }

  setIsReplacing(isReplacing: boolean | undefined): void {
    this.replacing = isReplacing;
  }

  isReplaced(): boolean | undefined {
    return this.replaced;
  }

  setIsReplaced(isReplaced: boolean | undefined): void {
    this.replaced = isReplaced;
  }

  isSilent(): boolean | undefined {
    return this.silent;
  }

  setIsSilent(isSilent: boolean): void {
    this.silent = isSilent;
  }

  getProperty(name: string): unknown {
    return this.properties.get(name);
  }

  setProperty(name: string, value: unknown): void {
    const oldValue = this.properties.get(name);
    // Compared by identity: a repeated string is dropped, and so is an object that was changed in
    // place and set again.
    if (value === oldValue) return;
    this.properties.set(name, value);
    this.conference.eventEmitter.emit(
      VantroConferenceEvents.PARTICIPANT_PROPERTY_CHANGED,
      this,
      name,
      oldValue,
      value,
    );
  }

  /** It may take a question to the participant to learn them. */
  getFeatures(): Promise<Set<string>> {
    // Hands out the held set itself; since setFeatures() replaces it, a set fetched earlier
    // doesn't follow the change.
    return Promise.resolve(this.features);
  }

  hasFeature(feature: string): boolean {
    return this.features.has(feature);
  }

  setFeatures(features?: Set<string>): void {
    this.features = features ?? new Set();
  }

  getTracks(): VantroRemoteTrack[] {
    return this.tracks.slice();
  }

  getTracksByMediaType(mediaType: MediaType): VantroRemoteTrack[] {
    return this.tracks.filter(track => track.getType() === mediaType);
  }

  isAudioMuted(): boolean {
    return this.isMuted(MediaType.AUDIO);
  }

  isVideoMuted(): boolean {
    return this.isMuted(MediaType.VIDEO);
  }

  getSources(): Map<MediaType, Map<string, AnnouncedSource>> {
    // The live map, not a copy: later announcements show in it, and changes made to it count here.
    return this.sources;
  }

  /** For the conference, when presence tells of a source. */
  _setSources(
    mediaType: MediaType,
    muted: boolean,
    sourceName: string,
    videoType?: VideoType,
  ): void {
    // An entry is replaced whole: a source announced with a video type and then again without one
    // loses the type. Map.set() returns the map, so the inner one is updated and stored in one go.
    const sources = this.sources.get(mediaType) ?? new Map<string, AnnouncedSource>();
    this.sources.set(mediaType, sources.set(sourceName, { muted, videoType }));
  }

  /** Nobody hears or sees somebody without a track either. */
  private isMuted(mediaType: MediaType): boolean {
    // every() is true for an empty list, which gives the answer for no tracks; with two tracks,
    // one unmuted is enough for false.
    return this.getTracksByMediaType(mediaType).every(track => track.isMuted());
  }
}
