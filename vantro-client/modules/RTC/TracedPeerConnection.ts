/*
 * Keeps an RTCPeerConnection in step with the media sections that describe a session. A change
 * edits the sections, which are then written out as an offer in the far end's name and answered
 * locally, so the engine sees an ordinary negotiation. Afterwards the remote tracks are matched
 * with the sections that receive, their coming and going is announced through the RTC service's
 * event emitter, and the send limits are checked again. A session starts with acceptOffer, or with
 * createOffer followed by acceptAnswer; renegotiating before that fails. After close, queued and
 * later steps are rejected.
 */
import { parse } from 'sdp-transform';
import { RTCEvents } from '../../events';
import type { VideoType } from '../../mediaTypes';
import type { Candidate, Content } from '../jingle/contents';
import type { SignalingLayer } from '../signaling/SignalingLayer';
import { getLogger } from '../util/logger';
import { MediaSections } from './MediaSections';
import type { CodecPreferences, SendParameters, SendSection } from './MediaSections';
import type { MediaSource } from './MediaSource';
import type { RTCService } from './RTCService';
import { SendLimits } from './SendLimits';
import type { BitrateOptions } from './SendLimits';
import type { VantroLocalTrack } from './VantroLocalTrack';
import { VantroRemoteTrack } from './VantroRemoteTrack';
import type { VideoQualityLevel } from './videoQuality';

const logger = getLogger('modules/RTC/TracedPeerConnection');

let lastId = 0;

export interface PeerConnectionOptions extends BitrateOptions {
  /**
   * Kept by reference and changed in place by setCodecs, so whoever passed it in sees the change.
   */
  codecs: CodecPreferences;
  parameters: SendParameters;
}

/**
 * The peer connection of a media session, with the tracks in it.
 *
 * Everything that changes its description takes turns, and a step that fails leaves the description
 * before it in force. Nobody else hears of these negotiations: see `MediaSections`.
 */
export class TracedPeerConnection {
  readonly id = ++lastId;
  readonly isP2P: boolean;
  readonly peerconnection: RTCPeerConnection;

  /**
   * Undefined until the first description; methods that only read treat that as having no
   * sections.
   */
  private sections: MediaSections | undefined;
  /**
   * Keyed by source name, so a name has one track at a time.
   */
  private readonly remoteTracks = new Map<string, VantroRemoteTrack>();
  /**
   * Holds the source objects themselves: a later object with the same name isn't covered by the
   * mark. Being weak, the set doesn't keep old sources alive.
   */
  private readonly forgottenSources = new WeakSet<MediaSource>();
  private readonly limits: SendLimits;
  private transferActive = { audio: true, video: true };
  /**
   * The end of the queue. It holds a promise whose rejection has been caught, so a failed step
   * doesn't stop those after it.
   */
  private lastStep: Promise<unknown> = Promise.resolve();
  /**
   * Rejects the step that is running; does nothing as long as no step has begun.
   */
  private abandonStep: (reason: Error) => void = () => {};
  /**
   * Our side as the engine last described it, parsed, with every mid as a string.
   */
  private localMedia: Content[] = [];
  private closed = false;

  constructor(
    private readonly rtc: RTCService,
    private readonly signalingLayer: SignalingLayer,
    configuration: RTCConfiguration,
    isP2P: boolean,
    private readonly options: PeerConnectionOptions,
  ) {
    this.isP2P = isP2P;
    // The configuration is spread last, so it may override the bundle policy.
    this.peerconnection = new RTCPeerConnection({ bundlePolicy: 'max-bundle', ...configuration });
    // Sections and codec are handed over as functions because both change later: acceptAnswer
    // installs new sections, setCodecs rewrites the preferences.
    this.limits = new SendLimits(
      this.peerconnection,
      options,
      () => this.sections?.sending ?? [],
      () => options.codecs.camera[0] ?? 'vp8',
    );
  }

  /** Gives our side of the contents. */
  acceptOffer(
    contents: Content[],
    sources: MediaSource[],
    tracks: VantroLocalTrack[],
  ): Promise<Content[]> {
    return this.inTurn(async () => {
      this.sections = this.createSections(contents);
      await this.renegotiate(sections => {
        for (const track of tracks) sections.send(track);
        sections.receive(sources);
      });
      // The answer covers the offered mids alone; whatever else our local description contains is
      // kept back.
      const mids = contents.map(({ mid }) => mid);
      return this.localMedia.filter(({ mid }) => mids.includes(mid));
    });
  }

  /** For a session that we begin: everywhere else the far end offers. */
  createOffer(tracks: VantroLocalTrack[]): Promise<Content[]> {
    return this.inTurn(async () => {
      // Both kinds get at least one entry, without a track if need be. No audio track and two
      // video tracks make three: one inactive audio and two sending video.
      const offered = (['audio', 'video'] as const).flatMap(kind => {
        const ofKind: (VantroLocalTrack | undefined)[] = tracks.filter(
          track => track.getType() === kind,
        );
        return (ofKind.length ? ofKind : [undefined]).map(track => ({ kind, track }));
      });
      // The order in which transceivers are added sets the order of the sections, and the tracks
      // are matched to them by index here and in acceptAnswer.
      for (const { kind, track } of offered) {
        this.peerconnection.addTransceiver(track?.getTrack() ?? kind, {
          direction: track ? 'sendonly' : 'inactive',
        });
      }
      // Our own description has to come first, as the sections are built from it for want of a
      // remote one. From here until the answer, renegotiate refuses to run.
      await this.describeOurselves(await this.peerconnection.createOffer());
      this.sections = this.createSections(this.localMedia);
      this.sections.sending.forEach((section, index) => (section.track = offered[index]?.track));
      return this.localMedia;
    });
  }

  acceptAnswer(contents: Content[]): Promise<void> {
    return this.inTurn(async () => {
      const offered = this.sections?.sending ?? [];
      // The answer brings new sections, which take over the tracks by position. They become
      // current after the engine has accepted them, so a refused answer leaves the offered ones in
      // place.
      const sections = this.createSections(contents);
      sections.sending.forEach((section, index) => (section.track = offered[index]?.track));
      await this.peerconnection.setRemoteDescription({ type: 'answer', sdp: sections.toSdp() });
      this.sections = sections;
      // Not awaited: SendLimits does nothing until the connection stands and looks again when its
      // state changes.
      void this.limits.apply();
    });
  }

  addIceCandidate(candidate: Candidate, mid: string): Promise<void> {
    const { foundation, component, transport, priority, ip, port, type } = candidate;
    // Queued like the rest, so a candidate can't overtake a description that was handed in before
    // it.
    return this.inTurn(() =>
      this.peerconnection.addIceCandidate({
        sdpMid: mid,
        candidate: `candidate:${foundation} ${component} ${transport} ${priority} ${ip} ${port} typ ${type}`,
      }),
    );
  }

  changeTracks(added: VantroLocalTrack[], removed: VantroLocalTrack[] = []): Promise<void> {
    return this.inTurn(() =>
      this.renegotiate(sections => {
        for (const track of removed) sections.stopSending(track);
        // A track that already has a section isn't given a second one.
        for (const track of added) if (!sections.sectionOf(track)) sections.send(track);
      }),
    );
  }

  /** The new track takes the other's place: same section, same SSRC, nothing to negotiate. */
  replaceTrack(oldTrack: VantroLocalTrack, newTrack: VantroLocalTrack): Promise<void> {
    return this.inTurn(async () => {
      const section = this.sections?.sectionOf(oldTrack);
      if (!section) throw new Error(`Track ${oldTrack.id} isn't sent`);
      // A new track without media puts null in its place: the section stays and sends nothing.
      await this.senderOf(section)?.replaceTrack(newTrack.getTrack() ?? null);
      // Noted after the sender has taken the media, so a failure leaves the old track on record.
      section.track = newTrack;
      void this.limits.apply();
    });
  }

  /** After the media under a track has come, gone or changed. */
  updateMedia(track: VantroLocalTrack): Promise<void> {
    return this.inTurn(async () => {
      const section = this.sections?.sectionOf(track);
      // A track that isn't sent is no error here, unlike in replaceTrack: there is just nothing to
      // update.
      if (!section) return;
      await this.senderOf(section)?.replaceTrack(this.mediaFor(section));
      void this.limits.apply();
    });
  }

  /** Asks for the sources when its turn has come: changes that came in meanwhile share one turn. */
  receive(getSources: () => MediaSource[]): Promise<void> {
    return this.inTurn(async () => {
      const sources = getSources();
      const received = (this.sections?.receiving ?? []).flatMap(({ source }) => source ?? []);
      // Compared by identity and regardless of order, so getSources has to give the same objects
      // for unchanged sources. If three calls wait and the first takes in the change, the other
      // two find nothing to do.
      const isSame =
        sources.length === received.length && sources.every(source => received.includes(source));
      if (!isSame) await this.renegotiate(sections => sections.receive(sources));
    });
  }

  setTransferActive(active: { audio: boolean; video: boolean }): Promise<void> {
    return this.inTurn(async () => {
      // The undo in renegotiate covers the sections, not this field, so it is restored here if the
      // negotiation fails.
      const before = this.transferActive;
      this.transferActive = active;
      try {
        // The change is empty because the sections stay as they are: writing them out asks
        // transferActive anew. Without sections the value simply waits for the first description.
        if (this.sections) await this.renegotiate(() => {});
      } catch (error) {
        this.transferActive = before;
        throw error;
      }
    });
  }

  /** Gives whether that was a change. */
  setCodecs(codecs: CodecPreferences): Promise<boolean> {
    return this.inTurn(async () => {
      // Compares the JSON text, so the same preferences with their keys in another order count as
      // a change.
      if (JSON.stringify(codecs) === JSON.stringify(this.options.codecs)) return false;
      // Written into the existing object because the sections were created with it and the send
      // limits read the camera codec from it.
      Object.assign(this.options.codecs, codecs);
      if (this.sections) await this.renegotiate(() => {});
      return true;
    });
  }

  /** Without a word to anybody, about those that are still to come as well. */
  forgetRemoteTracks(endpointId: string): void {
    // Runs at once, not in a turn. An update of the remote tracks may therefore still be waiting,
    // and the marks keep it from creating tracks for this endpoint.
    for (const { source } of this.sections?.receiving ?? []) {
      if (source?.owner === endpointId) this.forgottenSources.add(source);
    }
    for (const [name, track] of this.remoteTracks) {
      if (track.getParticipantId() !== endpointId) continue;
      this.remoteTracks.delete(name);
      track.dispose();
    }
  }

  getRemoteTracks(endpointId?: string): VantroRemoteTrack[] {
    return [...this.remoteTracks.values()].filter(
      track => !endpointId || track.getParticipantId() === endpointId,
    );
  }

  getRemoteTrack(sourceName: string): VantroRemoteTrack | undefined {
    return this.remoteTracks.get(sourceName);
  }

  getLocalTracks(): VantroLocalTrack[] {
    return (this.sections?.sending ?? []).flatMap(({ track }) => track ?? []);
  }

  /** What we send, as the others have to know it. */
  getLocalSources(): MediaSource[] {
    return (this.sections?.sending ?? []).flatMap(({ mid, track }) => {
      const described = this.localMedia.find(section => section.mid === mid);
      // The parser gives an entry for each ssrc attribute, so one SSRC can turn up several times;
      // the set keeps it once.
      const ssrcs = [...new Set(described?.ssrcs?.map(({ id }) => id))];
      // Sections without a track, or for which our description names no SSRC yet, are left out.
      if (!track || !described || !ssrcs.length) return [];
      // The owner stays empty, as these sources are ours. A group such as "11 22" becomes [11,
      // 22].
      return {
        name: track.getSourceName() ?? '',
        owner: '',
        mediaType: track.getType(),
        videoType: track.getVideoType(),
        ssrcs,
        ssrcGroups: (described.ssrcGroups ?? []).map(({ semantics, ssrcs: group }) => ({
          semantics,
          ssrcs: group.split(' ').map(Number),
        })),
      };
    });
  }

  getLocalSSRC(track: VantroLocalTrack): number | undefined {
    const name = track.getSourceName();
    // The first SSRC stands for the source; before it has been negotiated there is none.
    return this.getLocalSources().find(source => source.name === name)?.ssrcs[0];
  }

  getTrackBySSRC(ssrc: number): VantroLocalTrack | undefined {
    const source = this.getLocalSources().find(({ ssrcs }) => ssrcs.includes(ssrc));
    // A source doesn't carry its track, so the way back leads through the name.
    return source && this.getLocalTracks().find(track => track.getSourceName() === source.name);
  }

  /** The endpoint id of whoever sends this, which may be us. */
  getOwner(ssrc: number): string | undefined {
    // Our own SSRCs are checked first; the signaling layer is asked about the others.
    const isOwn = this.getLocalSources().some(({ ssrcs }) => ssrcs.includes(ssrc));
    return isOwn ? this.rtc.conference.myUserId() : this.signalingLayer.getSSRCOwner(ssrc);
  }

  findReceiverForTrack(track: MediaStreamTrack): RTCRtpReceiver | undefined {
    return this.peerconnection.getReceivers().find(receiver => receiver.track === track);
  }

  getConnectionState(): RTCPeerConnectionState {
    return this.peerconnection.connectionState;
  }

  getStats(): Promise<RTCStatsReport> {
    return this.peerconnection.getStats();
  }

  /** One encoding a source: the bridge forwards it or doesn't. */
  doesTrueSimulcast(): boolean {
    return false;
  }

  getTargetVideoBitrates(): Record<VideoQualityLevel, number> {
    return this.limits.getTargetBitrates();
  }

  setDesktopSharingFrameRate(framesPerSecond: number): void {
    this.limits.desktopFrameRate = framesPerSecond;
    void this.limits.apply();
  }

  setMaxSendHeight(sourceName: string, maxHeight: number): Promise<void> {
    return this.limits.setMaxHeight(sourceName, maxHeight);
  }

  calculateExpectedSendResolution(track: VantroLocalTrack): number {
    return this.limits.expectedResolution(track);
  }

  sendTones(tones: string, duration = 200, pause = 200): void {
    const audio = this.sections?.sending.find(section => section.mediaType === 'audio');
    // Uses the first audio section that sends. Without one, or with a sender that has no DTMF
    // support, the tones are dropped with a warning.
    const dtmf = audio && this.senderOf(audio)?.dtmf;
    if (dtmf) dtmf.insertDTMF(tones, duration, pause);
    else logger.warn('Tones cannot be sent');
  }

  close(): void {
    if (this.closed) return;
    // Set before anything else so that steps still in the queue are rejected when their turn
    // comes.
    this.closed = true;
    for (const track of this.remoteTracks.values()) track.dispose();
    this.remoteTracks.clear();
    this.peerconnection.close();
    // Frees whoever awaits the running step; if that has already settled, the call has no effect.
    this.abandonStep(closedError());
  }

  /**
   * Runs the step after those queued before it and gives the caller its result or failure. A step
   * must not await another inTurn: that one would be queued behind it, and both would wait for
   * ever.
   */
  private inTurn<Result>(step: () => Promise<Result>): Promise<Result> {
    const result = this.lastStep.then(
      () =>
        new Promise<Result>((resolve, reject) => {
          // Thrown inside the promise's executor, this rejects the result without starting the
          // step.
          if (this.closed) throw closedError();
          // An engine that is closed never finishes what it had begun: its promises stay open.
          this.abandonStep = reject;
          step().then(resolve, reject);
        }),
    );
    // The failure is swallowed for the queue alone; the caller still receives it through the
    // result.
    this.lastStep = result.catch(() => {});
    return result;
  }

  private isWaitingForAnswer(): boolean {
    return this.peerconnection.signalingState === 'have-local-offer';
  }

  private createSections(contents: Content[]): MediaSections {
    return new MediaSections(contents, this.options.codecs, this.options.parameters);
  }

  /**
   * Has to be called from within a turn, since it awaits several engine operations that nothing
   * else may come between.
   */
  private async renegotiate(change: (sections: MediaSections) => void): Promise<void> {
    const { sections, peerconnection } = this;
    if (!sections || this.isWaitingForAnswer()) {
      throw new Error('The media session has no description yet');
    }
    // Taken before the change, so the sections can be put back if the engine refuses the new
    // description.
    const undo = sections.snapshot();
    change(sections);
    try {
      await peerconnection.setRemoteDescription({
        type: 'offer',
        sdp: sections.toSdp(section => this.transferActive[section.mediaType]),
      });
      // Belongs between the two descriptions: the offer creates transceivers for new sections, and
      // the answer is written from the directions set here.
      await this.prepareSenders();
      await this.describeOurselves(await peerconnection.createAnswer());
    } catch (error) {
      undo();
      // If the offer itself was refused there is nothing to roll back; the state tells the two
      // cases apart.
      if (peerconnection.signalingState === 'have-remote-offer') {
        await peerconnection
          .setRemoteDescription({ type: 'rollback' })
          .catch(failure => logger.warn('The description could not be taken back', failure));
      }
      // The rollback doesn't undo what replaceTrack did, so the senders are matched with the
      // restored sections once more.
      if (!this.closed) await this.prepareSenders();
      throw error;
    }
    // The far end waits for our answer, not for what happens here because of it.
    void this.inTurn(async () => this.updateRemoteTracks()).catch(() => {});
    void this.limits.apply();
  }

  private async prepareSenders(): Promise<void> {
    await Promise.all(
      this.sections!.sending.map(async section => {
        const transceiver = this.transceiverOf(section);
        if (!transceiver) return;
        // Sections of ours never receive: they send or rest, and a section without a track also
        // gets null as its media.
        const direction = section.track ? 'sendonly' : 'inactive';
        if (transceiver.direction !== direction) transceiver.direction = direction;
        const track = this.mediaFor(section);
        if (transceiver.sender.track !== track) await transceiver.sender.replaceTrack(track);
      }),
    );
  }

  private mediaFor({ track }: SendSection): MediaStreamTrack | null {
    return track?.getTrack() ?? null;
  }

  private updateRemoteTracks(): void {
    const { receiving } = this.sections!;
    const sources = receiving.flatMap(section => section.source ?? []);
    for (const [name, track] of this.remoteTracks) {
      // A known name with another first SSRC counts as a different source. Its old track is
      // removed in this loop, which frees the name for a new track in the next one.
      if (sources.some(source => source.name === name && source.ssrcs[0] === track.getSSRC())) {
        continue;
      }
      // Taken out before the event, so a listener that asks for the track by name no longer finds
      // it.
      this.remoteTracks.delete(name);
      this.rtc.eventEmitter.emit(RTCEvents.REMOTE_TRACK_REMOVED, track);
      track.dispose();
    }
    for (const section of receiving) {
      const { source } = section;
      const media = this.transceiverOf(section)?.receiver.track;
      // Skips sections without a source or media, and names that kept their track in the loop
      // above.
      if (!source || !media || this.remoteTracks.has(source.name)) continue;
      if (this.forgottenSources.has(source)) continue;
      const announced = this.signalingLayer.getPeerMediaInfo(
        source.owner,
        source.mediaType,
        source.name,
      );
      // What was signaled about the video type overrides what the source says. A source about
      // which nothing is known starts as muted.
      if (announced?.videoType) source.videoType = announced.videoType as VideoType;
      const track = new VantroRemoteTrack({
        conference: this.rtc.conference,
        source,
        track: media,
        muted: announced?.muted ?? true,
        isP2P: this.isP2P,
      });
      // Entered before the event, so listeners can already look the track up.
      this.remoteTracks.set(source.name, track);
      this.rtc.eventEmitter.emit(RTCEvents.REMOTE_TRACK_ADDED, track, this);
    }
  }

  /**
   * Finds nothing until a description has given the transceiver its mid.
   */
  private transceiverOf({ mid }: { mid: string }): RTCRtpTransceiver | undefined {
    return this.peerconnection.getTransceivers().find(transceiver => transceiver.mid === mid);
  }

  private senderOf(section: SendSection): RTCRtpSender | undefined {
    return this.transceiverOf(section)?.sender;
  }

  private async describeOurselves(description: RTCSessionDescriptionInit): Promise<void> {
    await this.peerconnection.setLocalDescription(description);
    // Read back from the engine, which holds the description in force.
    const { sdp } = this.peerconnection.localDescription!;
    // The parser turns a mid like "0" into a number, while transceivers have strings; without the
    // conversion the strict comparisons would find no match.
    this.localMedia = parse(sdp).media.map(media => ({ ...media, mid: String(media.mid) }));
  }
}

function closedError(): Error {
  return new Error('The media session is closed');
}
