/*
 * Runs one call's negotiation: it turns Jingle requests into steps of a peer connection, and the
 * results of those steps into requests to the far end. `initialize` has to come first, as it makes
 * the peer connection and the ICE watch that the rest uses; after it a session either accepts an
 * offer, or invites and then takes the answer. Two lists carry the state between steps: the remote
 * sources wanted now, and the local ones last announced. Later changes are worked out against
 * these lists, and `close` ends the session for good.
 */
import { parse } from 'sdp-transform';
import { $iq } from 'strophe.js';
import {
  CONFERENCING_NS,
  RESTART_REQUEST,
  SOURCES_ADDED,
  SOURCES_REMOVED,
} from '../../../contract/signalling';
import { MediaSessionEvents, XMPPEvents } from '../../events';
import type { MediaType, VideoType } from '../../mediaTypes';
import type { CodecPreferences } from '../RTC/MediaSections';
import type { MediaSource } from '../RTC/MediaSource';
import type { RTCService } from '../RTC/RTCService';
import { TracedPeerConnection } from '../RTC/TracedPeerConnection';
import type { PeerConnectionOptions } from '../RTC/TracedPeerConnection';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import { SignalingEvents } from '../signaling/SignalingEvents';
import type { SignalingLayer } from '../signaling/SignalingLayer';
import { ListenerBase } from '../util/ListenerBase';
import { getLogger } from '../util/logger';
import { resourceOf } from '../xmpp/jid';
import { IceWatch } from './IceWatch';
import { readCandidates, readContents, writeCandidates, writeContents } from './contents';
import type { Candidate, Content } from './contents';
import { childElement, childElements } from './elements';
import { JINGLE_GROUPING_NS, JINGLE_ICE_NS, JINGLE_NS } from './namespaces';
import type { Builder } from './namespaces';
import { readSources, writeSources, writeSourcesByMedium } from './sources';

const logger = getLogger('modules/jingle/JingleMediaSession');

const DEFAULT_START_BITRATE_KBPS = 800;

/** What a session needs of the XMPP connection. */
export interface SessionConnection {
  sendIq(iq: Builder, timeoutMs?: number): Promise<Element>;
  jingle: { forget(session: JingleMediaSession): void };
}

/** What a session needs of the signalling room. */
export interface SessionRoom {
  eventEmitter: { emit(event: string, ...args: unknown[]): unknown };
}

export interface SessionOptions extends Omit<PeerConnectionOptions, 'codecs' | 'parameters'> {
  /** Kilobits per second. */
  startBitrate?: number;
  codecSettings?: { mediaType: MediaType; codecList: string[]; screenshareCodec?: string };
  enableInsertableStreams?: boolean;
  /** Of shared screens; the phone's engine captures them as fast as they change. */
  desktopSharingFrameRate?: { max?: number };
  audioQuality?: { stereo?: boolean; enableOpusDtx?: boolean };
  videoQuality?: Pick<PeerConnectionOptions, 'maxBitratesVideo' | 'desktopBitrate'> & {
    ssPreferredCodec?: string;
  };
}

export interface TerminateOptions {
  reason?: string;
  reasonDescription?: string;
  requestRestart?: boolean;
  sendSessionTerminate?: boolean;
}

export interface SessionError {
  reason: string;
  msg: string;
}

/** A media session with the bridge or with another participant (XEP-0166). */
export class JingleMediaSession extends ListenerBase {
  /** Milliseconds from the first step of connecting to media that can flow. */
  establishmentDuration: number | undefined;
  closed = false;
  peerconnection!: TracedPeerConnection;
  _signalingLayer!: SignalingLayer;

  private room: SessionRoom | undefined;
  /**
   * Put first for shared screens if it's in the codec list and no other screen codec is named.
   */
  private usualScreenCodec: string | undefined;
  private connectingSince: number | undefined;
  /**
   * True from a lost connection until the next `connected`, so that one outage is reported once.
   */
  private isInterrupted = false;
  /**
   * What should be received, which may be ahead of what the peer connection has got to. Entries
   * are compared by identity, so an unchanged source has to stay the same object.
   */
  private remoteSources: MediaSource[] = [];
  /**
   * What the far end was last told we send; the base for the next difference.
   */
  private announcedSources: MediaSource[] = [];
  /** Candidates found before the far end knows the session. */
  private waitingCandidates: RTCIceCandidate[] | undefined = [];
  private iceWatch!: IceWatch;
  private removeListeners: (() => void)[] = [];

  constructor(
    readonly localJid: string,
    readonly sid: string,
    readonly remoteJid: string,
    private readonly connection: SessionConnection,
    readonly mediaConstraints: { offerToReceiveAudio?: boolean; offerToReceiveVideo?: boolean },
    private readonly iceConfig: RTCConfiguration,
    readonly isP2P: boolean,
    readonly isInitiator: boolean,
  ) {
    super();
  }

  initialize(
    room: SessionRoom,
    rtc: RTCService,
    signalingLayer: SignalingLayer,
    options: SessionOptions = {},
  ): void {
    this.room = room;
    this._signalingLayer = signalingLayer;
    const { codecSettings, videoQuality, audioQuality } = options;
    // Set before the peer connection is made, because `codecPreferences` reads it for the options
    // below.
    this.usualScreenCodec = videoQuality?.ssPreferredCodec;
    this.peerconnection = new TracedPeerConnection(
      rtc,
      signalingLayer,
      {
        ...this.iceConfig,
        ...(options.enableInsertableStreams && { encodedInsertableStreams: true }),
      },
      this.isP2P,
      {
        ...videoQuality,
        codecs: this.codecPreferences(
          codecSettings?.codecList ?? [],
          codecSettings?.screenshareCodec,
        ),
        parameters: {
          audio: {
            stereo: audioQuality?.stereo ? 1 : 0,
            usedtx: audioQuality?.enableOpusDtx ? 1 : 0,
          },
          // Or the engine begins with a small picture and takes half a minute to trust the network.
          video: { 'x-google-start-bitrate': options.startBitrate || DEFAULT_START_BITRATE_KBPS },
        },
      },
    );
    // Zero counts as unset.
    const maxFrameRate = options.desktopSharingFrameRate?.max;
    if (maxFrameRate) this.peerconnection.setDesktopSharingFrameRate(maxFrameRate);
    // Comes last, because the listeners and the ICE watch hang on the peer connection made above.
    this.listen(signalingLayer);
  }

  acceptOffer(
    jingle: Element,
    onSuccess: () => void,
    onError: (error: unknown) => void,
    localTracks: VantroLocalTrack[] = [],
  ): void {
    // Both callbacks go to one `then`, so an error thrown by `onSuccess` doesn't come back through
    // `onError`.
    this.accept(jingle, localTracks).then(onSuccess, onError);
  }

  /** Sends an offer to the other participant. */
  async invite(localTracks: VantroLocalTrack[]): Promise<void> {
    const contents = await this.peerconnection.createOffer(localTracks);
    // Candidates found meanwhile wait until this request has been answered. If it's refused, they
    // stay waiting and the error goes to the caller.
    await this.send('session-initiate', jingle => this.writeDescription(jingle, contents));
    this.sendWaitingCandidates();
  }

  async setAnswer(jingle: Element): Promise<void> {
    // Owners are noted before the answer is applied. The sources are then received in a step of
    // their own, since `acceptAnswer` isn't given them.
    this.remoteSources = this.readOffered(jingle);
    await this.peerconnection.acceptAnswer(readContents(jingle));
    await this.peerconnection.receive(() => this.remoteSources);
  }

  addIceCandidates(jingle: Element): void {
    for (const content of childElements(jingle, 'content')) {
      const transport = childElement(content, 'transport');
      // A content without a transport has nothing to add. Candidates the engine refuses fail one
      // by one: such a candidate is logged and reported, and the others go on.
      for (const candidate of transport ? readCandidates(transport) : []) {
        this.peerconnection
          .addIceCandidate(candidate, content.getAttribute('name') ?? '')
          .catch(error => {
            logger.warn(`Session ${this.sid}: a candidate was refused`, error);
            this.emitToRoom(XMPPEvents.ADD_ICE_CANDIDATE_FAILED, error);
          });
      }
    }
  }

  /** Ends the session. Only with `sendSessionTerminate` does the far end hear of it from us. */
  terminate(
    onSuccess: (() => void) | undefined | null,
    onError: ((error: SessionError) => void) | undefined | null,
    options: TerminateOptions = {},
  ): void {
    // Closing first ends the media at once, whether or not the far end replies. The request can
    // still go out, because `send` uses the XMPP connection and not the peer connection.
    this.close();
    if (!options.sendSessionTerminate) {
      onSuccess?.();
      return;
    }
    this.send('session-terminate', jingle => {
      jingle
        .c('reason')
        .c(options.reason ?? 'success')
        .up();
      if (options.reasonDescription) jingle.c('text').t(options.reasonDescription).up();
      // Back from the reason to the jingle element, so that the restart request becomes the
      // reason's neighbour and not its child.
      jingle.up();
      if (options.requestRestart) jingle.c(RESTART_REQUEST, { xmlns: CONFERENCING_NS }).up();
    }).then(
      () => onSuccess?.(),
      error => onError?.(describeError(error)),
    );
  }

  close(): void {
    // Both ends may terminate at about the same time; the second call does nothing.
    if (this.closed) return;
    // Set before anything is torn down, so a step that fails because of the closing can tell and
    // report no error to the room.
    this.closed = true;
    this.connection.jingle.forget(this);
    for (const remove of this.removeListeners) remove();
    this.removeListeners = [];
    // There is none yet when a session is closed before `initialize`.
    this.peerconnection?.close();
    this.eventEmitter.removeAllListeners();
  }

  async addTracks(tracks: VantroLocalTrack[]): Promise<void> {
    // The order matters: `announceSources` compares what is sent after the change with what was
    // told before it. If the change fails, the far end hears nothing.
    await this.peerconnection.changeTracks(tracks);
    await this.announceSources();
  }

  /**
   * Replacing a sent track puts the new one in its place and announces nothing. A sent track
   * without a successor is removed, and that is announced. An old track that isn't sent is
   * ignored: a new one is then added, and without a new one nothing happens.
   */
  async replaceTrack(oldTrack?: VantroLocalTrack | null, newTrack?: VantroLocalTrack | null) {
    const isSent = !!oldTrack && this.peerconnection.getLocalTracks().includes(oldTrack);
    if (isSent && newTrack) {
      await this.peerconnection.replaceTrack(oldTrack, newTrack);
    } else if (isSent || newTrack) {
      await this.peerconnection.changeTracks(newTrack ? [newTrack] : [], isSent ? [oldTrack] : []);
      await this.announceSources();
    }
  }

  /** The media under a track came back; the source itself was there all along. */
  addTrackToPc(track: VantroLocalTrack): Promise<void> {
    return this.peerconnection.updateMedia(track);
  }

  removeTrackFromPc(track: VantroLocalTrack): Promise<void> {
    return this.peerconnection.updateMedia(track);
  }

  addRemoteSources(sources: MediaSource[]): void {
    // A source that shares an SSRC with a known one counts as known and is left out. One with new
    // SSRCs but a known name takes the old one's place: with `a-v0` known by SSRC 1, adding `a-v0`
    // with 5 leaves just 5.
    const added = sources.filter(
      source =>
        !this.remoteSources.some(({ ssrcs }) => ssrcs.some(ssrc => source.ssrcs.includes(ssrc))),
    );
    const isReplaced = ({ name }: MediaSource) => added.some(source => source.name === name);
    this.changeRemoteSources([
      ...this.remoteSources.filter(source => !isReplaced(source)),
      ...added,
    ]);
  }

  removeRemoteSources(sources: MediaSource[]): void {
    // A known source goes if its first SSRC is among those named. With one source known by 1 and 2
    // and another by 3, naming 1 takes out the first and leaves the second.
    const gone = new Set(sources.flatMap(({ ssrcs }) => ssrcs));
    this.changeRemoteSources(this.remoteSources.filter(({ ssrcs }) => !gone.has(ssrcs[0]!)));
  }

  /** The conference has told of the end of these tracks itself. */
  removeRemoteStreamsOnLeave(endpointId: string): void {
    this.peerconnection.forgetRemoteTracks(endpointId);
    // Between two participants the owner is the resource of the far end's address, which
    // `rememberOwners` fills in, so `endpointId` has to be that resource.
    this.changeRemoteSources(this.remoteSources.filter(({ owner }) => owner !== endpointId));
  }

  /** The far end makes the credentials, so it has to make a new session. */
  restartIce(): void {
    // Closes this session at once, before the far end has replied. The reason stays the default
    // `success`; it's the restart element that asks for another session.
    this.terminate(undefined, error => logger.error(`Session ${this.sid}: no new session`, error), {
      reasonDescription: 'ICE restart',
      requestRestart: true,
      sendSessionTerminate: true,
    });
  }

  setMediaTransferActive(active: boolean): Promise<void> {
    return this.peerconnection.setTransferActive({ audio: active, video: active });
  }

  setP2pVideoTransferActive(active: boolean): Promise<void> {
    // Audio stays on whatever `active` is.
    return this.peerconnection.setTransferActive({ audio: true, video: active });
  }

  setSenderVideoConstraint(maxHeight: number, sourceName: string): Promise<void> {
    return this.peerconnection.setMaxSendHeight(sourceName, maxHeight);
  }

  async setVideoCodecs(codecList: string[], screenshareCodec?: string): Promise<void> {
    if (await this.peerconnection.setCodecs(this.codecPreferences(codecList, screenshareCodec))) {
      this.eventEmitter.emit(MediaSessionEvents.VIDEO_CODEC_CHANGED);
    }
  }

  getIceConnectionState(): RTCIceConnectionState {
    return this.iceWatch.state;
  }

  /**
   * With the list `vp9, vp8` and `vp8` usual for screens, cameras get `vp9, vp8` and screens `vp8,
   * vp9, vp8`: the favourite goes in front and also keeps its old place. A codec passed as
   * `screenshareCodec` goes in front without a look at the list.
   */
  private codecPreferences(codecList: string[], screenshareCodec?: string): CodecPreferences {
    // What isn't in the list can't be written here or read elsewhere.
    const usual = codecList.filter(codec => codec === this.usualScreenCodec);
    const forScreens = screenshareCodec ? [screenshareCodec] : usual;
    return { camera: codecList, desktop: [...forScreens, ...codecList] };
  }

  private async accept(jingle: Element, localTracks: VantroLocalTrack[]): Promise<void> {
    this.connectingSince = performance.now();
    // Also tells the signalling layer the owners, so that they can be looked up while the offer is
    // being applied.
    this.remoteSources = this.readOffered(jingle);
    const contents = await this.peerconnection.acceptOffer(
      readContents(jingle),
      this.remoteSources,
      localTracks,
    );
    // Candidates follow once the accept has been answered, and the room is told last, so a failure
    // on the way emits no acceptance.
    await this.send('session-accept', answer => this.writeDescription(answer, contents));
    this.sendWaitingCandidates();
    this.emitToRoom(XMPPEvents.SESSION_ACCEPT);
  }

  private readOffered(jingle: Element): MediaSource[] {
    const sources = childElements(jingle, 'content')
      .flatMap(content => childElements(content, 'description'))
      .flatMap(readSources);
    this.rememberOwners(sources);
    return sources;
  }

  private writeDescription(jingle: Builder, contents: Content[]): void {
    // Taken as the description is written, so the next `announceSources` starts from just the
    // sources that the far end gets here.
    this.announcedSources = this.peerconnection.getLocalSources();
    jingle.c('group', { xmlns: JINGLE_GROUPING_NS, semantics: 'BUNDLE' });
    // The group names all contents, in their order, so that they can share one transport.
    for (const { mid } of contents) jingle.c('content', { name: mid }).up();
    jingle.up();
    writeContents(jingle, contents, (description, content) => {
      // A medium can have several contents, but its sources are listed once, in the first. With
      // contents 0 audio, 1 video and 2 video, the video sources all go into 1.
      const isFirst = contents.find(({ type }) => type === content.type) === content;
      if (!isFirst) return;
      writeSources(
        description,
        this.announcedSources.filter(({ mediaType }) => mediaType === content.type),
      );
    });
  }

  private async announceSources(): Promise<void> {
    const before = this.announcedSources;
    const now = this.peerconnection.getLocalSources();
    // A source is recognised by its first SSRC. One that keeps its name but gets a new first SSRC
    // is thus both removed and added.
    const isIn = (sources: MediaSource[], { ssrcs }: MediaSource) =>
      sources.some(source => source.ssrcs[0] === ssrcs[0]);
    const removed = before.filter(source => !isIn(now, source));
    const added = now.filter(source => !isIn(before, source));
    // Set before the requests go out, so that a call made while they're under way doesn't announce
    // the same difference again.
    this.announcedSources = now;
    // Whoever updates the presence for one of the two needn't do it for the other.
    const change = {};
    // The removal is handed over first, as `announceRemoved` runs up to its request before
    // `announceAdded` starts. Both are under way together after that, and a refusal of either
    // rejects the whole.
    await Promise.all([
      removed.length && this.announceRemoved(removed, change),
      added.length && this.announceAdded(added, change),
    ]);
  }

  private async announceRemoved(sources: MediaSource[], change: object): Promise<void> {
    await this.sendSources(SOURCES_REMOVED, sources);
    this.emitToRoom(XMPPEvents.SOURCE_REMOVE, change);
  }

  private async announceAdded(sources: MediaSource[], change: object): Promise<void> {
    try {
      await this.sendSources(SOURCES_ADDED, sources);
    } catch (error) {
      // A session that closed meanwhile has nothing to take back; the error just goes on to the
      // caller.
      if (this.closed) throw error;
      const names = sources.map(({ name }) => name);
      // Looked up before the listeners run, so what they do can't alter which tracks are taken
      // back.
      const refused = this.peerconnection
        .getLocalTracks()
        .filter(track => names.includes(track.getSourceName() ?? ''));
      // Struck from the list here, and the tracks are then removed without `announceSources`: the
      // far end didn't take them, so it needs no word of their end.
      this.announcedSources = this.announcedSources.filter(({ name }) => !names.includes(name));
      // Two refused cameras give one event; a camera and a microphone give two.
      for (const mediaType of new Set(sources.map(source => source.mediaType))) {
        this.emitToRoom(XMPPEvents.SOURCE_ADD_ERROR, describeError(error), mediaType);
      }
      await this.peerconnection.changeTracks([], refused);
      throw error;
    }
    this.emitToRoom(XMPPEvents.SOURCE_ADD, change);
  }

  private sendSources(name: string, sources: MediaSource[]): Promise<Element> {
    return this.send('session-info', jingle => {
      jingle.c(name, { xmlns: CONFERENCING_NS });
      writeSourcesByMedium(jingle, sources);
      jingle.up();
    });
  }

  private changeRemoteSources(sources: MediaSource[]): void {
    const before = this.remoteSources;
    const added = sources.filter(source => !before.includes(source));
    const removed = before.filter(source => !sources.includes(source));
    // Without a difference there's no new negotiation, for instance when a known source is added
    // again.
    if (!added.length && !removed.length) return;
    this._signalingLayer.removeSSRCOwners(removed.flatMap(({ ssrcs }) => ssrcs));
    this.rememberOwners(added);
    this.remoteSources = sources;
    // Gets a function and not the list, so a step that runs late reads what is wanted by then.
    // Callers return before this is done, so a failure is dealt with here.
    this.peerconnection
      .receive(() => this.remoteSources)
      .catch(error => {
        // Closing makes a pending step fail, which says nothing about the sources.
        if (this.closed) return;
        // The added sources alone are taken back, out of the list as it stands by now; removals
        // and later changes hold.
        logger.error(`Session ${this.sid}: remote sources can't be received`, error);
        // Or they would spoil every later step as well.
        this.remoteSources = this.remoteSources.filter(source => !added.includes(source));
      });
  }

  private rememberOwners(sources: MediaSource[]): void {
    for (const source of sources) {
      // The focus names the owners; another participant sends his own only.
      if (this.isP2P) source.owner = resourceOf(this.remoteJid) ?? '';
      const { ssrcs, owner, name } = source;
      for (const ssrc of ssrcs) this._signalingLayer.setSSRCOwner(ssrc, owner, name);
    }
  }

  private listen(signalingLayer: SignalingLayer): void {
    const { peerconnection: media } = this.peerconnection;
    const onCandidate = ({ candidate }: RTCPeerConnectionIceEvent) => {
      // An empty candidate marks the end of gathering and isn't sent on.
      if (!candidate?.candidate) return;
      // The list exists until the far end has answered the offer or the accept; after that,
      // candidates go out as they're found.
      if (this.waitingCandidates) this.waitingCandidates.push(candidate);
      else this.sendCandidates([candidate]);
    };
    media.addEventListener('icecandidate', onCandidate);
    this.iceWatch = new IceWatch(this.peerconnection, state => this.onIceStateChanged(state));
    // The two signalling handlers look the track up by name when they're called, so an event about
    // a source without a track does nothing.
    this.removeListeners = [
      () => this.iceWatch.close(),
      () => media.removeEventListener('icecandidate', onCandidate),
      signalingLayer.on(SignalingEvents.SOURCE_MUTED_CHANGED, (name: string, muted: boolean) =>
        this.peerconnection.getRemoteTrack(name)?.setMuted(muted),
      ),
      signalingLayer.on(
        SignalingEvents.SOURCE_VIDEO_TYPE_CHANGED,
        (name: string, videoType: VideoType) =>
          this.peerconnection.getRemoteTrack(name)?.setVideoType(videoType),
      ),
    ];
  }

  /**
   * A run of connected, disconnected, failed and connected tells the room established,
   * interrupted, ICE failed and restored: the failure adds no second interruption. A loss before
   * the first connection is followed by established, not by restored.
   */
  private onIceStateChanged(state: RTCIceConnectionState): void {
    logger.info(`Session ${this.sid}: ICE ${state}`);
    this.emitToRoom(XMPPEvents.ICE_CONNECTION_STATE_CHANGED, state);
    if (state === 'connected') {
      if (this.establishmentDuration === undefined) {
        this.establishmentDuration =
          performance.now() - (this.connectingSince ?? performance.now());
        this.emitToRoom(XMPPEvents.CONNECTION_ESTABLISHED);
      } else if (this.isInterrupted) {
        this.emitToRoom(XMPPEvents.CONNECTION_RESTORED);
      }
      this.isInterrupted = false;
    } else if (state === 'disconnected' || state === 'failed') {
      if (!this.isInterrupted) this.emitToRoom(XMPPEvents.CONNECTION_INTERRUPTED);
      this.isInterrupted = true;
      if (state === 'failed') this.emitToRoom(XMPPEvents.CONNECTION_ICE_FAILED);
    }
  }

  private sendWaitingCandidates(): void {
    const candidates = this.waitingCandidates ?? [];
    // Undefined and not an empty list: that is what makes `onCandidate` send by itself from here
    // on.
    this.waitingCandidates = undefined;
    if (candidates.length) this.sendCandidates(candidates);
  }

  private sendCandidates(candidates: RTCIceCandidate[]): void {
    // Makes one content for each `mid`: candidates for 0, 0 and 1 give two contents, with two
    // candidates and one. The first candidate's user fragment goes into all of them. A failed
    // request is logged and doesn't reach the caller.
    this.send('transport-info', jingle => {
      for (const mid of new Set(candidates.map(({ sdpMid }) => sdpMid))) {
        jingle.c('content', { creator: 'initiator', name: mid ?? '' }).c('transport', {
          xmlns: JINGLE_ICE_NS,
          ufrag: candidates[0]!.usernameFragment ?? '',
        });
        writeCandidates(jingle, candidates.filter(({ sdpMid }) => sdpMid === mid).map(toCandidate));
        jingle.up().up();
      }
    }).catch(error => logger.warn(`Session ${this.sid}: candidates weren't taken`, error));
  }

  /**
   * Gives `write` the builder inside the jingle element. Rejects if `sendIq` does, which is how
   * the callers learn of a refusal.
   */
  private send(action: string, write: (jingle: Builder) => void): Promise<Element> {
    const iq = $iq({ type: 'set', to: this.remoteJid }).c('jingle', {
      xmlns: JINGLE_NS,
      action,
      sid: this.sid,
      ...(action === 'session-initiate' && { initiator: this.localJid }),
      ...(action === 'session-accept' && { responder: this.localJid }),
    });
    write(iq);
    return this.connection.sendIq(iq);
  }

  private emitToRoom(event: string, ...args: unknown[]): void {
    // The session goes first among the arguments, so that listeners can tell sessions apart.
    // Before `initialize` there's no room and nothing is emitted.
    this.room?.eventEmitter.emit(event, this, ...args);
  }
}

/** A refusal's condition and text, or what else went wrong. */
function describeError(error: unknown): SessionError {
  // A plain `Error('refused')` has neither condition nor text and becomes the reason `error` with
  // the message `refused`.
  const { condition, text, message } = error as Partial<Record<string, string>>;
  return { reason: condition ?? 'error', msg: text ?? message ?? '' };
}

function toCandidate(candidate: RTCIceCandidate): Candidate {
  // The parser reads candidates as attributes of a media section, so the line is wrapped in a
  // section made up for it, of which the candidate alone is kept.
  return parse(`m=audio 9 RTP/SAVPF 0\r\na=${candidate.candidate}\r\n`).media[0]!.candidates![0]!;
}
