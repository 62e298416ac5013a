/*
 * Gives an application one object to steer a conference with, and passes most of the work to
 * functions that take this object as their first argument. Control arrives from two sides: the
 * application calls methods such as `join` or `setLastN`, while the room, the media layer and the
 * media sessions report through the `on…` methods, which update state and emit events. Both sides
 * share the room, the map of participants and two media sessions, between which the `p2p` flag
 * chooses. The constructor sets up the room before the helpers that need it, and after leaving,
 * calls that go through the optional room mostly do nothing.
 */
import type { ReceiverVideoConstraints } from '../contract/bridgeChannel';
import { SILENT_NS } from '../contract/signalling';
import { ConferenceEventManager } from './ConferenceEventManager';
import type { VantroConnection } from './VantroConnection';
import type { VantroParticipant } from './VantroParticipant';
import { authenticateAndUpgradeRole } from './authenticateAndUpgradeRole';
import type { Login, RoleUpgrade } from './authenticateAndUpgradeRole';
import type { ConferenceOptions } from './conference/ConferenceOptions';
import { reportJoin, reportLeave } from './conference/analytics';
import { createResource, initialise } from './conference/initialisation';
import { join } from './conference/joining';
import { leave } from './conference/leaving';
import {
  addTrack,
  attachMedia,
  detachMedia,
  removeLocalTrack,
  replaceTrack,
} from './conference/localTracks';
import { endSession, refuseOffer, takeOffer } from './conference/mediaSessions';
import type { Refusal } from './conference/mediaSessions';
import { addMember, removeMember, reportKick } from './conference/members';
import { sendMessage } from './conference/messages';
import {
  decideOnUnmute,
  lock,
  moderatedRoom,
  setAVModeration,
  setSubject,
} from './conference/moderation';
import { reportMuteChange } from './conference/muting';
import {
  isForTwo,
  startOrStop,
  startSession,
  stopSession,
  takeAnswer,
} from './conference/peerToPeer';
import { setDisplayName, setTracksPresence, updateRoomPresence } from './conference/presence';
import { updateProperties } from './conference/properties';
import type { ConferenceProperties } from './conference/properties';
import {
  handleIceFailure,
  leaveAfterSuspension,
  reportEstablished,
  reportInterrupted,
  reportRestart,
  reportRestored,
  restartSessions,
  stopBridgeSession,
} from './conference/recovery';
import { addRemoteTrack, removeRemoteTrack } from './conference/remoteTracks';
import { setStartMutedPolicy } from './conference/startMuted';
import type { StartMutedPolicy } from './conference/startMuted';
import { setDesktopSharingFrameRate, setLastN } from './conference/videoPreferences';
import { VantroConferenceErrors } from './errors';
import { VantroConferenceEvents } from './events';
import { MediaType } from './mediaTypes';
import type { VantroTranscriptionStatus } from './mediaTypes';
import type { RTCService } from './modules/RTC/RTCService';
import type { TracedPeerConnection } from './modules/RTC/TracedPeerConnection';
import { VantroLocalTrack } from './modules/RTC/VantroLocalTrack';
import type { VantroRemoteTrack } from './modules/RTC/VantroRemoteTrack';
import { ConnectionQuality } from './modules/connectivity/ConnectionQuality';
import type { IceFailedHandling } from './modules/connectivity/IceFailedHandling';
import type { P2PDominantSpeakerDetection } from './modules/detection/P2PDominantSpeakerDetection';
import type { VADAudioAnalyser } from './modules/detection/VADAudioAnalyser';
import type { E2ePing } from './modules/e2eping/e2eping';
import type { Vorlix121EventGenerator } from './modules/event/Vorlix121EventGenerator';
import type { JingleMediaSession, TerminateOptions } from './modules/jingle/JingleMediaSession';
import { LiteModeContext } from './modules/litemode/LiteModeContext';
import type { QualityController } from './modules/qualitycontrol/QualityController';
import { RecordingManager } from './modules/recording/RecordingManager';
import type { RecordingOptions } from './modules/recording/RecordingManager';
import type { TapelySession } from './modules/recording/TapelySession';
import { SignalingLayerImpl } from './modules/signaling/SignalingLayerImpl';
import { ACTION_JINGLE_SI_TIMEOUT, createJingleEvent } from './modules/statistics/AnalyticsEvents';
import type { LongTasksStats } from './modules/statistics/PerformanceObserverStats';
import { Statistics } from './modules/statistics/Statistics';
import { FeatureFlags } from './modules/util/FeatureFlags';
import { ListenerBase } from './modules/util/ListenerBase';
import { getLogger } from './modules/util/logger';
import { ComponentsVersions } from './modules/version/ComponentsVersions';
import { VideoSIPGW } from './modules/videosipgw/VideoSIPGW';
import { VideoSIPGWErrorConstants } from './modules/videosipgw/VideoSIPGWConstants';
import type { VideoSIPGWSession } from './modules/videosipgw/VideoSIPGWSession';
import type { BreakoutRooms } from './modules/xmpp/BreakoutRooms';
import type { ChatRoom, PresenceListener } from './modules/xmpp/ChatRoom';
import type { PresenceContent } from './modules/xmpp/LocalPresence';
import { PROPERTY_PREFIX } from './modules/xmpp/RoomMembers';
import type { RoomMetadata } from './modules/xmpp/RoomMetadata';
import type { XmppConnection } from './modules/xmpp/XmppConnection';
import { domainOf, resourceOf } from './modules/xmpp/jid';

const logger = getLogger('VantroConference');

/**
 * Serves both as the delay of the timer and as the value reported when it runs out, so the two
 * can't drift apart.
 */
const SESSION_INITIATE_TIMEOUT_MS = 5_000;
const DEFAULT_BACK_TO_P2P_DELAY_S = 5;
/**
 * Also the answer after leaving, because the room is gone then too.
 */
const NOT_CREATED = 'The conference is not created yet!';

/**
 * One conference as the library sees it: its signalling room, the media session with the bridge,
 * our own tracks and everybody else in it. Its events are `VantroConferenceEvents`.
 *
 * This class holds the state; what happens in a conference stands in `conference/`, by subject.
 */
export class VantroConference extends ListenerBase {
  /**
   * Offered as a static so that an id can be made without a conference; the same function is
   * handed to `authenticateAndUpgradeRole` below.
   */
  static readonly resourceCreator = createResource;

  readonly connection: VantroConnection;
  readonly xmpp: XmppConnection;
  readonly options: ConferenceOptions;
  readonly eventManager: ConferenceEventManager;
  /** The others, by endpoint id. */
  readonly participants = new Map<string, VantroParticipant>();
  /**
   * Made by a field initialiser, so it exists before the constructor's body runs and `initialise`
   * can already use it.
   */
  readonly _signalingLayer = new SignalingLayerImpl();
  _statsCurrentId!: string;
  /** Nothing once the conference is left. */
  room: ChatRoom | undefined;
  /** Only where it is asked for. */
  e2eping: E2ePing | undefined;
  /**
   * The `!` on these fields gives them no value, it just quiets the compiler. Methods such as
   * `getLocalTracks` and `getLastN` read them without a check, so they have to be set before
   * anybody calls those.
   */
  rtc!: RTCService;
  qualityController!: QualityController;
  statistics!: Statistics;
  /** Only where the host has something that tells voices from noise. */
  _audioAnalyser: VADAudioAnalyser | undefined;
  vorlix121Status!: Vorlix121EventGenerator;
  p2pDominantSpeakerDetection!: P2PDominantSpeakerDetection;
  readonly componentsVersions: ComponentsVersions;
  /**
   * The session with the bridge. It can exist side by side with the peer-to-peer one, so having a
   * session here doesn't mean that it is the active one; `p2p` decides that.
   */
  vorlixJingleSession: JingleMediaSession | undefined;
  p2pJingleSession: JingleMediaSession | undefined;
  /** The media go to the only other participant, past the bridge. */
  p2p = false;
  deferredStartP2PTask: ReturnType<typeof setTimeout> | undefined;
  /** Seconds. */
  readonly backToP2PDelay: number;
  lastDominantSpeaker: string | undefined;
  somebodySupportsDTMF = false;
  readonly authEnabled = false;
  authIdentity: string | undefined;
  /**
   * `readonly` protects the reference, not the two flags in it. `getStartMutedPolicy` hands out
   * this very object, so a caller who wants to keep a state has to copy it.
   */
  readonly startMutedPolicy: StartMutedPolicy = { audio: false, video: false };
  /** Whether a moderator muted us, and his room JID. */
  isMutedByFocus = false;
  mutedByFocusActor: string | undefined;
  isVideoMutedByFocus = false;
  mutedVideoByFocusActor: string | undefined;
  /** A bridge session has ended, so the next one is a restart. */
  wasStopped = false;
  /** What the focus says about the conference. */
  properties: ConferenceProperties = {};
  readonly connectionQuality: ConnectionQuality;
  /**
   * Kept apart for the two sessions, so that trouble on the path not in use doesn't show in
   * `isConnectionInterrupted`.
   */
  isVorlixConnectionInterrupted = false;
  isP2PConnectionInterrupted = false;
  readonly videoSIPGWHandler: VideoSIPGW;
  readonly recordingManager: RecordingManager;
  /** Milliseconds since the epoch. */
  _conferenceJoinAnalyticsEventSent: number | undefined;
  readonly _liteModeContext: LiteModeContext | undefined;
  /** The focus takes no more microphones, or no more cameras. */
  _audioSenderLimitReached: boolean | undefined;
  _videoSenderLimitReached: boolean | undefined;
  _visitorCodecs: string[] | undefined;
  _hasVisitors: boolean | undefined;
  _desktopSharingFrameRate: number | undefined;
  /**
   * Ourselves included; written once the room is joined, in `_onMucJoined`.
   */
  _numberOfParticipantsOnJoin: number | undefined;
  /** Failures of the bridge's media session that were handled; the last one's handling. */
  _iceRestarts = 0;
  _delayedIceFailed: IceFailedHandling | undefined;
  removeRoomListeners: (() => void)[] = [];
  /**
   * Undefined means that no wait is running, and `_maybeSetSITimeout` relies on that to start at
   * most one timer at a time.
   */
  private _sessionInitiateTimeout: ReturnType<typeof setTimeout> | undefined;

  constructor(options: ConferenceOptions) {
    super();
    const { name, connection, customDomain } = options;
    // Empty names and names with capitals are refused: `Standup` differs from its lower-case form
    // `standup`, so it throws. The name isn't silently lowered for the caller. The detail goes to
    // the log, while the thrown message stays general.
    if (!name || name !== name.toLowerCase()) {
      const detail = name
        ? `roomName=${name}; condition - ${name.toLowerCase()}!==${name}`
        : 'No room name passed!';
      logger.error(new Error(`Invalid conference name ${detail}`));
      throw new Error('Invalid conference name');
    }
    // Asked before `initialise` sets anything up, so that a duplicate name doesn't disturb the
    // conference that already has it.
    if (connection.xmpp.isRoomCreated(name, customDomain)) {
      const message = 'A conference with the same name has already been created!';
      logger.error(message);
      throw new Error(message);
    }
    this.connection = connection;
    this.xmpp = connection.xmpp;
    this.options = options;
    // Numbers and numeric text both work: `'7'` gives 7 and 7.9 gives 7. A missing setting becomes
    // the text `undefined`, which parses to NaN and falls back to 5 on the next line. Testing for
    // a finite number, and not for a truthy one, lets a configured 0 stand.
    this.backToP2PDelay = parseInt(String(options.config.p2p?.backToP2PDelay), 10);
    if (!Number.isFinite(this.backToP2PDelay)) this.backToP2PDelay = DEFAULT_BACK_TO_P2P_DELAY_S;
    this.eventManager = new ConferenceEventManager(this);
    // Has to come after the options and the event manager are in place and before the helpers
    // below, two of which are given `this.room!`. The `!` checks nothing at run time, so with
    // another order they would be handed undefined.
    initialise(this);
    this.componentsVersions = new ComponentsVersions(this);
    this.connectionQuality = new ConnectionQuality(this, this.eventEmitter, options);
    this.videoSIPGWHandler = new VideoSIPGW(this.room!);
    this.recordingManager = new RecordingManager(this.room!);
    // Without lite mode the context stays undefined, so whoever uses it has to check for it.
    if (FeatureFlags.isRunInLiteModeEnabled()) {
      logger.info('Lite mode enabled');
      this._liteModeContext = new LiteModeContext(this);
    }
  }

  // Joining and leaving

  /** Whoever doesn't wait for it hears of a refusal as `CONFERENCE_FAILED`. */
  join(password = '', replaceParticipant = false): Promise<void> {
    // The bare name means the imported function, not this method, so there is no recursion.
    const joined = join(this, password, replaceParticipant);
    // Marks the rejection as handled on a side branch, so that a caller who ignores the promise
    // causes no unhandled rejection. The promise returned is the original one, and whoever awaits
    // it still gets the error.
    joined.catch(() => {});
    return joined;
  }

  leave(reason?: string): Promise<void> {
    return leave(this, reason);
  }

  /**
   * The connection is closed even when leaving fails. The failure then still reaches the caller,
   * unless disconnecting fails as well: an error thrown in `finally` replaces the earlier one.
   */
  async dispose(): Promise<void> {
    try {
      await this.leave();
    } finally {
      await this.connection.disconnect();
    }
  }

  /**
   * False before joining and also after leaving, when there is no room to ask.
   */
  isJoined(): boolean {
    return Boolean(this.room?.joined);
  }

  getName(): string {
    return this.options.name;
  }

  getConnection(): VantroConnection {
    return this.connection;
  }

  /** Our endpoint id. */
  myUserId(): string | undefined {
    return this.room && resourceOf(this.room.myroomjid);
  }

  getMeetingUniqueId(): string | undefined {
    return this.room?.getMeetingId();
  }

  /**
   * Has three answers: undefined means that there is no room to ask, which isn't the same as a no.
   */
  isFocus(jid: string): boolean | undefined {
    return this.room?.isFocus(jid);
  }

  isAuthEnabled(): boolean {
    return this.authEnabled;
  }

  isLoggedIn(): boolean {
    return Boolean(this.authIdentity);
  }

  getAuthLogin(): string | undefined {
    return this.authIdentity;
  }

  /** A moderator can log in when he is in already. */
  authenticateAndUpgradeRole(login: Omit<Login, 'onCreateResource'>): RoleUpgrade {
    // The id maker is added last, so it wins over one slipped into `login`; the parameter's type
    // leaves that field out for the same reason.
    return authenticateAndUpgradeRole(this, { ...login, onCreateResource: createResource });
  }

  // Local tracks

  addTrack(track: VantroLocalTrack): Promise<unknown> {
    // Thrown at once and not as a rejected promise, since the method isn't async; a `.catch` on
    // the result wouldn't see it.
    if (!track) throw new Error('addTrack - a track is required');
    return addTrack(this, track);
  }

  replaceTrack(oldTrack?: VantroLocalTrack, newTrack?: VantroLocalTrack): Promise<void> {
    return replaceTrack(this, oldTrack, newTrack);
  }

  /**
   * Removal is a replacement with no new track, so both go through the same code and
   * `replaceTrack` must keep accepting a missing second argument.
   */
  removeTrack(track: VantroLocalTrack): Promise<void> {
    return this.replaceTrack(track);
  }

  onLocalTrackRemoved(track: VantroLocalTrack): void {
    removeLocalTrack(this, track);
  }

  getLocalTracks(mediaType?: MediaType): VantroLocalTrack[] {
    return this.rtc.getLocalTracks(mediaType);
  }

  getLocalAudioTrack(): VantroLocalTrack | undefined {
    return this.rtc.getLocalAudioTrack();
  }

  getLocalVideoTrack(): VantroLocalTrack | undefined {
    return this.rtc.getLocalVideoTrack();
  }

  getLocalVideoTracks(): VantroLocalTrack[] {
    return this.rtc.getLocalVideoTracks();
  }

  /**
   * The result holds settled outcomes, one for each attempt, so a failed attempt shows as an entry
   * with the status `rejected`. Callers have to look through the entries instead of relying on a
   * catch. The same holds for the removal below.
   */
  _addLocalTrackToPc(track: VantroLocalTrack): Promise<PromiseSettledResult<unknown>[]> {
    return attachMedia(this, track);
  }

  _removeLocalTrackFromPc(track: VantroLocalTrack): Promise<PromiseSettledResult<unknown>[]> {
    return detachMedia(this, track);
  }

  _fireMuteChangeEvent(track: VantroLocalTrack): void {
    reportMuteChange(this, track);
  }

  // Presence

  setDisplayName(name: string): void {
    setDisplayName(this, name);
  }

  /** An element in our presence; sent when it changed. */
  sendCommand(name: string, values: PresenceContent): void {
    // `addOrReplaceInPresence` tells whether the content differs from what is there. Setting
    // `hand` to `up` twice therefore sends one presence, not two.
    if (!this.room) logger.warn('Not sending a command, room not initialized.');
    else if (this.room.addOrReplaceInPresence(name, values)) this.room.sendPresence();
  }

  /**
   * The element is sent first and then dropped from the stored presence, so that later presences
   * don't repeat it. Because it is gone again, the same command given a second time counts as a
   * change and is sent once more.
   */
  sendCommandOnce(name: string, values: PresenceContent): void {
    this.sendCommand(name, values);
    this.removeCommand(name);
  }

  /**
   * Changes the stored presence without sending it; the others learn of the removal with the next
   * presence that goes out. `sendCommandOnce` depends on this silence.
   */
  removeCommand(name: string): void {
    this.room?.removeFromPresence(name);
  }

  /**
   * Without a room the listener is dropped without a word, so it has to be added while the
   * conference has one.
   */
  addCommandListener(name: string, listener: PresenceListener): void {
    this.room?.addPresenceListener(name, listener);
  }

  removeCommandListener(name: string, listener: PresenceListener): void {
    this.room?.removePresenceListener(name, listener);
  }

  /**
   * Properties travel as presence elements under a common prefix, which keeps them apart from
   * other commands. The value is wrapped in an object, and `getLocalParticipantProperty` unwraps
   * it under the same prefix, so the three methods have to change together.
   */
  setLocalParticipantProperty(name: string, value: unknown): void {
    this.sendCommand(`${PROPERTY_PREFIX}${name}`, { value });
  }

  /**
   * Unlike `removeCommand` this sends presence right away, and does so even if the property wasn't
   * set.
   */
  removeLocalParticipantProperty(name: string): void {
    this.removeCommand(`${PROPERTY_PREFIX}${name}`);
    this.room?.sendPresence();
  }

  /**
   * Read from our own stored presence, so it is undefined after a removal and after leaving.
   */
  getLocalParticipantProperty(name: string): unknown {
    return this.room?.getFromPresence(`${PROPERTY_PREFIX}${name}`)?.value;
  }

  setTranscriptionLanguage(language: string): void {
    this.setLocalParticipantProperty('transcription_language', language);
  }

  setIsSilent(isSilent: boolean): void {
    // The element needs its namespace as an attribute beside the value. As with `sendCommand`,
    // presence goes out just when the content changed, but a missing room is passed over without a
    // warning.
    const values = { attributes: { xmlns: SILENT_NS }, value: isSilent };
    if (this.room?.addOrReplaceInPresence('silent', values)) this.room.sendPresence();
  }

  _setTrackMuteStatus(
    _mediaType: MediaType,
    track: VantroLocalTrack | undefined,
    muted: boolean,
  ): boolean {
    // The status is filed under the source name. With no track, or a track that has no name yet,
    // nothing is recorded and the answer is false.
    const sourceName = track?.getSourceName();
    return sourceName ? this._signalingLayer.setTrackMuteStatus(sourceName, muted) : false;
  }

  _setNewVideoType(track: VantroLocalTrack | undefined): boolean {
    // A name found here proves that there is a track, which is why `track!` holds in the call
    // below.
    const sourceName = track?.getSourceName();
    return sourceName
      ? this._signalingLayer.setTrackVideoType(sourceName, track!.getVideoType()!)
      : false;
  }

  _setTracksPresence(tracks: VantroLocalTrack[]): boolean {
    return setTracksPresence(this, tracks);
  }

  /**
   * An arrow function in a field, so it keeps its `this` when it is handed over as a callback. A
   * plain method would lose it; the other arrow fields in this class gain the same.
   */
  readonly _updateRoomPresence = (
    session?: JingleMediaSession,
    change?: { skip?: boolean },
  ): void => updateRoomPresence(this, session, change);

  // Messages

  /** To one participant, or to everybody with an empty id. */
  sendMessage(message: unknown, to = '', isViaBridge = false): void {
    // The kind of message decides its form. To everybody, `{ draw: 1 }` goes out as the text
    // `{"draw":1,"type":""}` in a `json-message` element and `hello` goes out in `body`, while a
    // number isn't sent at all.
    sendMessage(this, message, to, isViaBridge);
  }

  sendTextMessage(text: string, elementName = 'body'): void {
    this.room?.sendMessage(text, elementName);
  }

  sendPrivateTextMessage(endpointId: string, text: string, elementName = 'body'): void {
    this.room?.sendPrivateMessage(endpointId, text, elementName);
  }

  sendReaction(reaction: string, messageId: string, receiverId?: string): void {
    this.room?.sendReaction(reaction, messageId, receiverId);
  }

  /** Over the bridge; throws while its channel isn't open. */
  sendEndpointMessage(to: string, payload: unknown): void {
    // Goes through the media layer and not the room, so it doesn't depend on `room` but on the
    // bridge's channel. An empty `to` means everybody, which is how `broadcastEndpointMessage`
    // uses it.
    this.rtc.sendChannelMessage(to, payload);
  }

  broadcastEndpointMessage(payload: unknown): void {
    this.sendEndpointMessage('', payload);
  }

  sendEndpointStatsMessage(stats: Record<string, unknown>): void {
    this.rtc.sendEndpointStatsMessage(stats);
  }

  sendFaceLandmarks(data: { faceExpression?: unknown }): void {
    // Data without a face expression are dropped, as is everything once there is no room, whose
    // JID the event needs.
    if (data?.faceExpression && this.room) {
      this.xmpp.sendFaceLandmarksEvent(this.room.roomjid, data);
    }
  }

  isDTMFSupported(): boolean {
    return this.somebodySupportsDTMF;
  }

  sendTones(tones: string, duration?: number, pause?: number): void {
    // Tones take the path that is active at this moment, peer-to-peer or bridge. Without a
    // connection they are lost with a warning, not queued.
    const peerconnection = this.getActivePeerConnection();
    if (peerconnection) peerconnection.sendTones(tones, duration, pause);
    else logger.warn('cannot sendTones: no peer connection');
  }

  sendApplicationLog(): void {}

  isExternalStatsEnabled(): boolean {
    logger.warn('External statistics are no longer supported');
    return false;
  }

  // Participants

  /** In the order in which they came. */
  getParticipants(): VantroParticipant[] {
    // A new array on each call, so a caller may sort or keep it without touching the map. The
    // participants in it are the shared objects.
    return [...this.participants.values()];
  }

  /** With ourselves. */
  getParticipantCount(): number {
    // The map holds the others only, hence the 1: alone we count as 1, with one other as 2.
    return this.participants.size + 1;
  }

  getParticipantById(id: string | undefined): VantroParticipant | undefined {
    // Takes undefined so that the result of `resourceOf` can be passed straight in, as
    // `participantByJid` does.
    return id === undefined ? undefined : this.participants.get(id);
  }

  muteParticipant(id: string, mediaType: string = MediaType.AUDIO): void {
    // Any string may come in, so it is checked at run time; a media type other than these two is
    // logged and dropped before the room is asked.
    if (mediaType !== MediaType.AUDIO && mediaType !== MediaType.VIDEO) {
      logger.error(`Unsupported media type: ${mediaType}`);
      return;
    }
    const participant = this.getParticipantById(id);
    // The `true` is fixed, so this can mute somebody but not unmute him. An unknown id is ignored.
    if (participant) this.room?.muteParticipant(participant.getJid(), true, mediaType);
  }

  kickParticipant(id: string, reason?: string): void {
    const participant = this.getParticipantById(id);
    if (participant) this.room?.kick(participant.getJid(), reason);
  }

  grantOwner(id: string): void {
    // Ownership is set on the JID of the person's connection, not on the one in the room. That JID
    // isn't known for everybody, and without it nothing happens.
    const jid = this.getParticipantById(id)?.getConnectionJid();
    if (jid) this.room?.setAffiliation(jid, 'owner');
  }

  revokeOwner(id: string): void {
    // We aren't in the map of participants, so for our own id the JID has to come from the
    // connection.
    const jid =
      id === this.myUserId()
        ? this.connection.getJid()
        : this.getParticipantById(id)?.getConnectionJid();
    // In a members-only room the person drops to `member`, because with `none` he would lose the
    // right to stay there. Elsewhere `none` is enough.
    if (jid) this.room?.setAffiliation(jid, this.isMembersOnly() ? 'member' : 'none');
  }

  getStartMutedPolicy(): StartMutedPolicy {
    return this.startMutedPolicy;
  }

  setStartMutedPolicy(policy: StartMutedPolicy): void {
    setStartMutedPolicy(this, policy);
  }

  // Moderation

  getRole(): string | undefined {
    return this.room?.role;
  }

  isModerator(): boolean | undefined {
    return this.room?.isModerator();
  }

  isHidden(): boolean {
    return domainOf(this.connection.getJid()) === this.options.config.hiddenDomain;
  }

  isAVModerationSupported(): boolean {
    return Boolean(this.room?.getAVModeration().isSupported());
  }

  enableAVModeration(mediaType: MediaType): void {
    setAVModeration(this, mediaType, true);
  }

  disableAVModeration(mediaType: MediaType): void {
    setAVModeration(this, mediaType, false);
  }

  avModerationApprove(mediaType: MediaType, participantId: string): void {
    decideOnUnmute(this, 'approve', mediaType, participantId);
  }

  avModerationReject(mediaType: MediaType, participantId: string): void {
    decideOnUnmute(this, 'reject', mediaType, participantId);
  }

  lock(password = ''): Promise<void> {
    return lock(this, password);
  }

  /**
   * An empty password, the default of `lock`, stands for no password.
   */
  unlock(): Promise<void> {
    return this.lock();
  }

  setSubject(subject: string): void {
    setSubject(this, subject);
  }

  isEndConferenceSupported(): boolean {
    return Boolean(this.room?.xmpp.endConferenceComponentAddress);
  }

  /** For everybody. */
  end(): void {
    // The `!` holds because support is reported only where there is a room.
    if (this.isEndConferenceSupported()) this.room!.end();
    else logger.warn('Cannot end conference: is not supported.');
  }

  // Properties and statistics

  readonly _updateProperties = (properties?: ConferenceProperties): void =>
    updateProperties(this, properties);

  /**
   * Undefined until the focus has said something under this key.
   */
  getProperty(key: string): string | undefined {
    return this.properties[key];
  }

  readonly _sendConferenceJoinAnalyticsEvent = (): void => reportJoin(this);

  _sendConferenceLeftAnalyticsEvent(): void {
    reportLeave(this);
  }

  getPerformanceStats(): { longTasksStats: LongTasksStats | undefined } {
    return { longTasksStats: this.statistics.getLongTasksStats() };
  }

  /** By name, in milliseconds of the engine's clock. */
  getConnectionTimes(): Record<string, number> | undefined {
    return this.room?.connectionTimes;
  }

  sendFeedback(rating: number, comment: string): Promise<void> {
    return this.statistics.sendFeedback(rating, comment);
  }

  // Media sessions and what is received

  isP2PEnabled(): boolean {
    // With no `p2p` section peer-to-peer is on, but once there is a section it must say `enabled:
    // true`. A section that holds just `backToP2PDelay` therefore turns it off.
    const { p2p } = this.options.config;
    return p2p ? p2p.enabled === true : true;
  }

  isP2PTestModeEnabled(): boolean {
    return Boolean(this.options.config.testing?.p2pTestMode);
  }

  isP2PActive(): boolean {
    return this.p2p;
  }

  /**
   * Undefined while the media go through the bridge, even if a peer-to-peer session is being
   * prepared.
   */
  getP2PConnectionState(): RTCPeerConnectionState | undefined {
    return this.isP2PActive() ? this.getConnectionState() : undefined;
  }

  startP2PSession(): void {
    // Taking the first and collecting the rest tests for exactly one: with nobody there `other` is
    // undefined, with two people `further` holds one, and both cases throw.
    const [other, ...further] = this.getParticipants();
    if (!other || further.length) {
      throw new Error('A peer-to-peer session needs exactly one remote participant');
    }
    startSession(this, other.getJid());
  }

  stopP2PSession(options?: TerminateOptions): void {
    stopSession(this, options);
  }

  _shouldBeInP2PMode(): boolean {
    return isForTwo(this);
  }

  _maybeStartOrStopP2P(isAfterLeave = false): void {
    startOrStop(this, isAfterLeave);
  }

  /**
   * The flag alone decides, so the result is undefined when the chosen session isn't there, even
   * if the other one exists. The peer connection, its state, the tones and `restartIce` all follow
   * this choice.
   */
  getActiveMediaSession(): JingleMediaSession | undefined {
    return this.isP2PActive() ? this.p2pJingleSession : this.vorlixJingleSession;
  }

  /**
   * Lists whichever sessions exist, active or not, with the bridge's first; the list is empty when
   * there are none.
   */
  getMediaSessions(): JingleMediaSession[] {
    return [this.vorlixJingleSession, this.p2pJingleSession].filter(session => !!session);
  }

  getActivePeerConnection(): TracedPeerConnection | undefined {
    return this.getActiveMediaSession()?.peerconnection;
  }

  getConnectionState(): RTCPeerConnectionState | undefined {
    return this.getActivePeerConnection()?.getConnectionState();
  }

  /**
   * A local track's SSRC belongs to a peer connection, so it is looked up in the active one and
   * should be asked for again after a switch between bridge and peer-to-peer. A remote track
   * carries its own.
   */
  getSsrcByTrack(track: VantroLocalTrack | VantroRemoteTrack): number | undefined {
    return track instanceof VantroLocalTrack
      ? this.getActivePeerConnection()?.getLocalSSRC(track)
      : track.getSSRC();
  }

  restartIce(): void {
    this.getActiveMediaSession()?.restartIce();
  }

  _stopVorlixSession(options?: TerminateOptions): void {
    stopBridgeSession(this, options);
  }

  _restartMediaSessions(): void {
    restartSessions(this);
  }

  /**
   * Looks at the flag of the active path alone, so the answer can change with a switch of paths
   * without any new interruption.
   */
  isConnectionInterrupted(): boolean {
    return this.isP2PActive()
      ? this.isP2PConnectionInterrupted
      : this.isVorlixConnectionInterrupted;
  }

  /** The names of the videos that the bridge sends us at the moment. */
  getForwardedSources(): string[] {
    return this.rtc.getForwardedSources();
  }

  getLastN(): number {
    return this.qualityController.receiveVideoController.getLastN();
  }

  /**
   * Accepts unknown input because the value is checked and converted on the way: `'5'` becomes 5,
   * and -1 is the lowest value allowed. `'many'` and -2 throw, and the earlier value stays.
   */
  setLastN(lastN: unknown): void {
    setLastN(this, lastN);
  }

  setReceiverConstraints(constraints: ReceiverVideoConstraints): void {
    this.qualityController.receiveVideoController.setReceiverConstraints(constraints);
  }

  setAssumedBandwidthBps(bitsPerSecond: number): void {
    this.qualityController.receiveVideoController.setAssumedBandwidthBps(bitsPerSecond);
  }

  setReceiverVideoConstraint(maxFrameHeight: number): void {
    const { receiveVideoController } = this.qualityController;
    receiveVideoController.setPreferredReceiveMaxFrameHeight(maxFrameHeight);
  }

  /**
   * Unlike the limit on what we receive, this one returns a promise, so a caller can wait for it
   * and has to handle its failure.
   */
  setSenderVideoConstraint(maxFrameHeight: number): Promise<void> {
    const { sendVideoController } = this.qualityController;
    return sendVideoController.setPreferredSendMaxFrameHeight(maxFrameHeight);
  }

  setDesktopSharingFrameRate(framesPerSecond: unknown): boolean {
    return setDesktopSharingFrameRate(this, framesPerSecond);
  }

  // End-to-end encryption: nobody hands out keys for it, so it is supported nowhere.

  isE2EESupported(): boolean {
    // A fixed answer, so an application that asks first won't offer the switch; `toggleE2EE` just
    // logs a warning.
    return false;
  }

  isE2EEEnabled(): boolean {
    return false;
  }

  toggleE2EE(_isEnabled: boolean): void {
    logger.warn('Cannot enable / disable E2EE: platform is not supported.');
  }

  setMediaEncryptionKey(_keyInfo: unknown): void {}

  startVerification(_participantId: string): void {}

  markParticipantVerified(_participantId: string, _isVerified: boolean): void {}

  // The room's own features

  isLobbySupported(): boolean {
    return Boolean(this.room?.getLobby().isSupported());
  }

  isMembersOnly(): boolean {
    return Boolean(this.room?.membersOnlyEnabled);
  }

  isVisitorsSupported(): boolean {
    return Boolean(this.room?.visitorsSupported);
  }

  enableLobby(): Promise<void> {
    // A missing room and a missing moderator role end in the same rejection. It comes through the
    // promise, so the caller has one place to handle failures.
    return this.room?.isModerator()
      ? this.room.getLobby().enable()
      : Promise.reject(new Error('The conference not started or user is not moderator'));
  }

  disableLobby(): void {
    // There is no promise here, in contrast to enabling. The `?.` skips the call when
    // `moderatedRoom` gives no room.
    moderatedRoom(this, 'Failed to disable lobby')?.getLobby().disable();
  }

  joinLobby(displayName: string, email?: string): Promise<void> {
    // The `??` comes into play when there is no room: the chain then gives undefined, and the
    // caller gets a rejected promise instead of nothing to wait for.
    return (
      this.room?.getLobby().join(displayName, email) ??
      Promise.reject(new Error('The conference not started'))
    );
  }

  myLobbyUserId(): string | undefined {
    return this.room?.getLobby().getLocalId();
  }

  sendLobbyMessage(message: unknown, receiverId?: string): void {
    // An empty receiver id counts as none, so the message then goes to the whole lobby.
    if (receiverId) this.room?.getLobby().sendPrivateMessage(receiverId, message);
    else this.room?.getLobby().sendMessage(message);
  }

  addLobbyMessageListener(listener: (message: unknown, participantId: string) => void) {
    return this.room?.getLobby().addMessageListener(listener);
  }

  removeLobbyMessageHandler(handler: () => void): void {
    return this.room?.getLobby().removeMessageHandler(handler);
  }

  lobbyDenyAccess(participantId: string): void {
    this.room?.getLobby().denyAccess(participantId);
  }

  lobbyApproveAccess(participantId: string): void {
    this.room?.getLobby().approveAccess(participantId);
  }

  getBreakoutRooms(): BreakoutRooms | undefined {
    return this.room?.getBreakoutRooms();
  }

  getMetadataHandler(): RoomMetadata | undefined {
    return this.room?.getMetadataHandler();
  }

  getTranscriptionStatus(): VantroTranscriptionStatus | undefined {
    return this.room?.transcriptionStatus;
  }

  startRecording(options: RecordingOptions): Promise<TapelySession> {
    // The manager was given the room at construction and stays after leaving, so its own existence
    // says nothing. `this.room` tells whether there is still a conference to record.
    return this.room
      ? this.recordingManager.startRecording(options)
      : Promise.reject(new Error(NOT_CREATED));
  }

  stopRecording(sessionId: string): Promise<Element> {
    return this.room
      ? this.recordingManager.stopRecording(sessionId)
      : Promise.reject(new Error(NOT_CREATED));
  }

  /** Gives an error, and doesn't throw it, where there can be no call. */
  createVideoSIPGWSession(sipAddress: string, displayName?: string): VideoSIPGWSession | Error {
    // Checks the room for the same reason as recording does: the handler outlives it.
    return this.room
      ? this.videoSIPGWHandler.createVideoSIPGWSession(sipAddress, displayName)
      : new Error(VideoSIPGWErrorConstants.ERROR_NO_CONNECTION);
  }

  isSIPCallingSupported(): boolean {
    return Boolean(this.room?.xmpp.moderator.isSipGatewayEnabled());
  }

  dial(number: string): Promise<void> {
    // Without a room dialling is an error, whereas hanging up below resolves, as there is no call
    // left to end.
    return this.room?.dial(number) ?? Promise.reject(new Error(NOT_CREATED));
  }

  hangup(): Promise<void> {
    return this.room?.hangup() ?? Promise.resolve();
  }

  getPhoneNumber(): string | undefined {
    return this.room?.getPhoneNumber();
  }

  getPhonePin(): string | undefined {
    return this.room?.getPhonePin();
  }

  // What the room, the media layer and the media sessions report

  onMemberJoined(
    jid: string,
    nick: string | undefined,
    role: string,
    isHidden: boolean,
    statsId?: string,
    status?: string,
    identity?: Record<string, unknown>,
    botType?: string,
    connectionJid?: string,
    features?: Set<string>,
    isReplacing?: boolean,
  ): void {
    // The positional arguments become named fields here. A new one must be added at the end of the
    // parameters and in this object, or it shifts the others or gets lost.
    addMember(this, {
      jid,
      nick,
      role,
      isHidden,
      statsId,
      status,
      identity,
      botType,
      connectionJid,
      features,
      isReplacing,
    });
  }

  onMemberLeft(jid: string, reason?: string): void {
    removeMember(this, jid, reason);
  }

  onMemberKicked(
    isLocal: boolean,
    actorId: string | undefined,
    kickedId: string,
    reason?: string,
    isReplaced?: boolean,
  ): void {
    reportKick(this, { isLocal, actorId, kickedId, reason, isReplaced });
  }

  onDisplayNameChanged(jid: string, displayName: string | undefined): void {
    const participant = this.participantByJid(jid);
    // A repeated name gives no event, so listeners can take each one as a real change. A JID that
    // isn't in the map, our own for instance, is passed over.
    if (!participant || participant.displayName === displayName) return;
    // Set before the event goes out, so that a listener who asks the participant already reads the
    // new name.
    participant.displayName = displayName;
    this.eventEmitter.emit(
      VantroConferenceEvents.DISPLAY_NAME_CHANGED,
      participant.getId(),
      displayName,
    );
  }

  _onMemberBotTypeChanged(jid: string, botType: string | undefined): void {
    const participant = this.participantByJid(jid);
    if (!participant) return;
    participant.setBotType(botType);
    this.eventEmitter.emit(VantroConferenceEvents.BOT_TYPE_CHANGED, participant.getId(), botType);
    // Somebody who is no longer marked as a bot can change whether the conference counts as one
    // for two, so the decision is taken again after listeners were told.
    if (!botType) this._maybeStartOrStopP2P();
  }

  onUserRoleChanged(jid: string, role: string): void {
    const participant = this.participantByJid(jid);
    if (!participant) return;
    participant.setRole(role);
    this.eventEmitter.emit(VantroConferenceEvents.USER_ROLE_CHANGED, participant.getId(), role);
  }

  /**
   * We have no participant object to update, so the event simply carries our own id. Listeners get
   * the same event as for the others and compare it with `myUserId`.
   */
  onLocalRoleChanged(role: string): void {
    this.eventEmitter.emit(VantroConferenceEvents.USER_ROLE_CHANGED, this.myUserId(), role);
  }

  onSilentStatusChanged(jid: string, isSilent: boolean): void {
    const participant = this.participantByJid(jid);
    if (!participant) return;
    participant.setIsSilent(isSilent);
    this.eventEmitter.emit(
      VantroConferenceEvents.SILENT_STATUS_CHANGED,
      participant.getId(),
      isSilent,
    );
  }

  _onMucJoined(): void {
    // Counted before the decision on peer-to-peer, so the number shows who was there when we came
    // in.
    this._numberOfParticipantsOnJoin = this.getParticipantCount();
    this._maybeStartOrStopP2P();
  }

  onRemoteTrackAdded(track: VantroRemoteTrack): void {
    addRemoteTrack(this, track);
  }

  onRemoteTrackRemoved(track: VantroRemoteTrack): void {
    removeRemoteTrack(this, track);
  }

  onIncomingCall(session: JingleMediaSession, jingle: Element, arrivedAt: number): void {
    takeOffer(this, session, jingle, arrivedAt);
  }

  onCallAccepted(session: JingleMediaSession, answer: Element): void {
    takeAnswer(this, session, answer);
  }

  onTransportInfo(session: JingleMediaSession, candidates: Element): void {
    // Candidates are taken for the current peer-to-peer session only. Comparing the objects also
    // drops late ones that belong to a session already replaced.
    if (session === this.p2pJingleSession) session.addIceCandidates(candidates);
  }

  onCallEnded(session: JingleMediaSession, condition?: string, text?: string): void {
    endSession(this, session, condition, text);
  }

  /**
   * This and the next three are arrow fields so that they can be passed as listeners; being one
   * fixed function per conference, each can also be removed again by reference.
   */
  readonly _onIceConnectionInterrupted = (session: JingleMediaSession): void =>
    reportInterrupted(this, session);

  readonly _onIceConnectionRestored = (session: JingleMediaSession): void =>
    reportRestored(this, session);

  readonly _onIceConnectionEstablished = (session: JingleMediaSession): void =>
    reportEstablished(this, session);

  readonly _onIceConnectionFailed = (session: JingleMediaSession): void =>
    handleIceFailure(this, session);

  _onConferenceRestarted(session: JingleMediaSession): void {
    reportRestart(this, session);
  }

  onSuspendDetected(session: JingleMediaSession): void {
    leaveAfterSuspension(this, session);
  }

  /**
   * The refusal gets the session but not the conference, so the conference's own sessions aren't
   * handed to it.
   */
  _rejectIncomingCall(session: JingleMediaSession, refusal: Refusal): void {
    refuseOffer(session, refusal);
  }

  _fireIncompatibleVersionsEvent(): void {
    this.eventEmitter.emit(
      VantroConferenceEvents.CONFERENCE_FAILED,
      VantroConferenceErrors.INCOMPATIBLE_SERVER_VERSIONS,
    );
  }

  /** In company the focus should offer a media session soon. */
  _maybeSetSITimeout(): void {
    // With a session in place, or with nobody else here, there is no offer to wait for.
    if (this.vorlixJingleSession || this.getParticipantCount() < 2) return;
    // `??=` keeps a wait that is already running. If a second person comes at 0 s and a third at 3
    // s, the timer still fires at 5 s and doesn't start over.
    this._sessionInitiateTimeout ??= setTimeout(() => {
      // The handle is emptied first, so that a later call can start a new wait.
      this._sessionInitiateTimeout = undefined;
      // The timeout is reported and nothing more: no session is ended or asked for.
      Statistics.sendAnalytics(
        createJingleEvent(ACTION_JINGLE_SI_TIMEOUT, {
          p2p: false,
          value: SESSION_INITIATE_TIMEOUT_MS,
        }),
      );
    }, SESSION_INITIATE_TIMEOUT_MS);
  }

  _maybeClearSITimeout(): void {
    // The mirror of the condition for starting: the wait goes on while we are in a room, in
    // company and without a bridge session. When one of these no longer holds, the timer is
    // stopped, so this has to be called after the state has changed.
    if (this.room && !this.vorlixJingleSession && this.getParticipantCount() >= 2) return;
    // With no timer running the handle is undefined, which `clearTimeout` ignores, so calling this
    // twice does no harm.
    clearTimeout(this._sessionInitiateTimeout);
    this._sessionInitiateTimeout = undefined;
  }

  /**
   * Turns a JID in the room into an endpoint id through its resource and finds nothing for
   * strangers and for ourselves. The handlers above depend on that to ignore reports about people
   * who aren't in the map.
   */
  private participantByJid(jid: string): VantroParticipant | undefined {
    return this.getParticipantById(resourceOf(jid));
  }
}
