/*
 * Takes the local user into one multi-user chat room and out again, and sorts what the room sends.
 * `join` and `leave` send a presence and wait on a `Deferred`, which the incoming presence, a lost
 * connection or a timeout settles; `state` tells the handlers which of these waits is on. Stanzas
 * enter through the `handle...` methods, are told apart by their sender and become events, member
 * updates or listener calls. Elements of the local presence gather in `presMap` and go out
 * together.
 */
import { $iq, $msg, $pres } from 'strophe.js';
import {
  CONFERENCE_PROPERTIES,
  CONFERENCING_NS,
  END_CONFERENCE,
  FOCUS_NICKNAME,
  MEETING_ID_FIELD,
  MUTE,
  REPLACED,
  REPLACE_SESSION,
  ROOM_METADATA,
} from '../../../contract/signalling';
import { XMPPEvents } from '../../events';
import type { VideoType } from '../../mediaTypes';
import { MediaType, VantroTranscriptionStatus } from '../../mediaTypes';
import { childElement, childElements } from '../jingle/elements';
import type { Builder } from '../jingle/namespaces';
import { Deferred } from '../util/Deferred';
import { ListenerBase } from '../util/ListenerBase';
import { getLogger } from '../util/logger';
import { AVModeration } from './AVModeration';
import { BreakoutRooms } from './BreakoutRooms';
import { Lobby } from './Lobby';
import type { PresenceContent } from './LocalPresence';
import { LocalPresence, xmlText } from './LocalPresence';
import type { PropertyListener } from './RoomMembers';
import { RoomMembers } from './RoomMembers';
import { RoomMetadata } from './RoomMetadata';
import type { XmppConnection } from './XmppConnection';
import { XmppError } from './XmppError';
import { resourceOf } from './jid';
import { lockRoom } from './lockRoom';
import type { OccupantInfo, PresenceNode } from './readPresence';
import { findServiceNode, readOccupantInfo, readPresence, textOf } from './readPresence';

export type { PresenceNode } from './readPresence';

const logger = getLogger('modules/xmpp/ChatRoom');

const LEAVE_TIMEOUT_MS = 5_000;
const MAX_NAME_CONFLICTS = 3;
const MUC_NS = 'http://jabber.org/protocol/muc';
const MUC_ADMIN_NS = 'http://jabber.org/protocol/muc#admin';
const DISCO_INFO_NS = 'http://jabber.org/protocol/disco#info';

/** By the condition of the refusal (XEP-0045, section 7.2), or by ours that stands beside it. */
const joinErrors: Record<string, string> = {
  'authentication-required': XMPPEvents.AUTHENTICATION_REQUIRED,
  'display-name-required': XMPPEvents.DISPLAY_NAME_REQUIRED,
  'not-authorized': XMPPEvents.PASSWORD_REQUIRED,
  'registration-required': XMPPEvents.ROOM_CONNECT_MEMBERS_ONLY_ERROR,
  'service-unavailable': XMPPEvents.ROOM_MAX_USERS_ERROR,
  'not-allowed': XMPPEvents.ROOM_CONNECT_NOT_ALLOWED_ERROR,
  forbidden: XMPPEvents.MUC_DENIED_ACCESS,
};

export interface RoomOptions {
  /** The statistics id of the local user, which the others are told. */
  statsId?: string;
  customDomain?: string;
  hiddenDomain?: string;
  [conferenceOption: string]: unknown;
}

/**
 * `node` is the element that was registered for, `jid` the sender's address in the room and
 * `endpointId` the resource of that address.
 */
export type PresenceListener = (node: PresenceNode, endpointId: string, jid: string) => void;

/** The signalling room of a conference: a multi-user chat (XEP-0045). */
export class ChatRoom extends ListenerBase {
  /** The local occupant's JID; its resource is the local endpoint id. */
  myroomjid: string;
  /**
   * Presence from this address is kept out of `members`, so the focus doesn't appear as a
   * participant.
   */
  readonly focusMucJid: string;
  role = 'none';
  membersOnlyEnabled = false;
  /** Milliseconds of the engine's clock by name. */
  readonly connectionTimes: Record<string, number> = {};
  readonly presMap = new LocalPresence();
  /** This service has neither visitors nor transcription. */
  readonly visitorsSupported = false;
  readonly transcriptionStatus: VantroTranscriptionStatus = VantroTranscriptionStatus.OFF;

  /**
   * 'joining' lasts until our own presence comes back from the room, 'leaving' until `leave` has
   * cleaned up. Being thrown out leads from 'joined' straight to 'outside'.
   */
  private state: 'outside' | 'joining' | 'joined' | 'leaving' = 'outside';
  /**
   * Made anew for each nickname tried, because a promise that was rejected can't be used again.
   */
  private entered?: Deferred;
  /**
   * Made only when we leave from 'joined'; in the other states `leave` waits for no answer.
   */
  private left?: Deferred;
  private meetingId?: string;
  private readonly members: RoomMembers;
  private readonly presenceListeners = new Map<string, Set<PresenceListener>>();
  private readonly lobby = new Lobby();
  private readonly avModeration = new AVModeration();
  private readonly breakoutRooms = new BreakoutRooms();
  /**
   * Field initializers run before the constructor's body, so `myroomjid`, `focusMucJid` and
   * `members` aren't set yet when this object receives the room.
   */
  private readonly metadata = new RoomMetadata(this);

  constructor(
    readonly xmpp: XmppConnection,
    readonly roomjid: string,
    options: RoomOptions,
    private readonly createResource: (jid: string, isRandom: boolean) => string,
  ) {
    super();
    this.focusMucJid = `${roomjid}/${FOCUS_NICKNAME}`;
    // Not final before we are in: a name conflict in `enter` replaces it, and the local endpoint
    // id with it.
    this.myroomjid = `${roomjid}/${createResource(xmpp.getJid(), false)}`;
    this.members = new RoomMembers(this, options.hiddenDomain);
    // Stored before anybody can join, so the first presence carries it already.
    if (options.statsId) this.presMap.set('statistics-id', { value: options.statsId });
  }

  get connection() {
    return this.xmpp.connection;
  }

  get joined(): boolean {
    return this.state === 'joined';
  }

  getMeetingId(): string | undefined {
    return this.meetingId;
  }

  isModerator(): boolean {
    return this.role === 'moderator';
  }

  isFocus(jid: string): boolean {
    return jid === this.focusMucJid;
  }

  getLobby(): Lobby {
    return this.lobby;
  }

  getAVModeration(): AVModeration {
    return this.avModeration;
  }

  getBreakoutRooms(): BreakoutRooms {
    return this.breakoutRooms;
  }

  getMetadataHandler(): RoomMetadata {
    return this.metadata;
  }

  /** Fulfils once we are in. Rejects with the refusal, which is also reported as an event. */
  async join(password = '', replaceParticipant = false): Promise<void> {
    // Stands outside the `try`, so a second call while joining, joined or leaving neither emits an
    // event nor disturbs the state of the first.
    if (this.state !== 'outside') throw new Error('The room is joined already');
    this.state = 'joining';
    try {
      const { moderator } = this.xmpp;
      // A request that was sent ahead serves for one join. The flag is cleared afterwards, so a
      // later join sends its own.
      if (!moderator.conferenceRequestSent) await moderator.sendConferenceRequest(this.roomjid);
      moderator.conferenceRequestSent = false;
      await this.enter(password, replaceParticipant);
    } catch (error) {
      this.handleJoinError(error as XmppError);
      throw error;
    }
  }

  /** Fulfils once we are out, also when we were already. */
  async leave(reason = ''): Promise<void> {
    // Kept, because the next line overwrites it and the steps below depend on where we were.
    const { state } = this;
    this.state = 'leaving';
    // Ends the wait in `enter`. `handleJoinError` knows this condition and emits no event for it.
    if (state === 'joining') this.entered?.reject(new XmppError('disconnected'));
    // While we are joining, the room may have our presence already, so it has to be told as well.
    if (state === 'joining' || state === 'joined') {
      this.xmpp.send(
        $pres({ to: this.myroomjid, type: 'unavailable' }).c('status').t(xmlText(reason)),
      );
    }
    try {
      if (state === 'joined') {
        this.left = new Deferred();
        // Without an answer within 5 seconds the wait rejects with 'timeout'; the `finally` below
        // cleans up all the same.
        this.left.setRejectTimeout(LEAVE_TIMEOUT_MS);
        await this.left;
      }
    } finally {
      this.state = 'outside';
      this.members.clear();
      this.xmpp.forgetRoom(this);
    }
    // Not while the caller still runs: somebody who is thrown out hears of that first.
    await undefined;
    this.eventEmitter.emit(XMPPEvents.MUC_LEFT);
  }

  /**
   * Changes only what is stored; the others hear of it with the next `sendPresence`.
   */
  addOrReplaceInPresence(tagName: string, content: PresenceContent): boolean {
    return this.presMap.set(tagName, content);
  }

  removeFromPresence(tagName: string): void {
    this.presMap.remove(tagName);
  }

  getFromPresence(tagName: string): PresenceContent | undefined {
    return this.presMap.get(tagName);
  }

  /** Before we are in there is nobody to tell: the first presence holds it all. */
  sendPresence(): void {
    if (this.joined) this.xmpp.send(this.buildPresence());
  }

  /** Called for each presence of another participant that holds such an element. */
  addPresenceListener(tagName: string, listener: PresenceListener): void {
    // Being a set, it calls a function once for an element even if that function was added twice.
    const listeners = this.presenceListeners.get(tagName) ?? new Set();
    this.presenceListeners.set(tagName, listeners.add(listener));
  }

  removePresenceListener(tagName: string, listener: PresenceListener): void {
    this.presenceListeners.get(tagName)?.delete(listener);
  }

  /**
   * Leaves the listeners on `eventEmitter` alone; those go with `removeAllListeners`.
   */
  removePresenceListeners(): void {
    this.presenceListeners.clear();
    this.setParticipantPropertyListener(undefined);
  }

  removeAllListeners(): void {
    this.eventEmitter.removeAllListeners();
  }

  /** Hears of a property when it changes, and with no value when it is gone. */
  setParticipantPropertyListener(listener: PropertyListener | undefined): void {
    this.members.onPropertyChanged = listener;
  }

  getParticipantProperties(endpointId: string): ReadonlyMap<string, string> {
    return this.members.get(endpointId)?.properties ?? new Map();
  }

  getLastPresence(endpointId: string): PresenceNode[] | undefined {
    return this.members.get(endpointId)?.presence;
  }

  /** From the elements of clients that don't announce each source by name. */
  getMediaPresenceInfo(endpointId: string, mediaType: MediaType) {
    // Only the text "true" counts as muted, so a participant we know nothing of comes out as not
    // muted.
    const presence = this.getLastPresence(endpointId) ?? [];
    if (mediaType === MediaType.AUDIO) return { muted: textOf(presence, 'audiomuted') === 'true' };
    return {
      muted: textOf(presence, 'videomuted') === 'true',
      videoType: textOf(presence, 'videoType') as VideoType | undefined,
    };
  }

  sendMessage(text: string, elementName = 'body'): void {
    this.xmpp.send($msg({ to: this.roomjid, type: 'groupchat' }).c(elementName).t(xmlText(text)));
  }

  sendPrivateMessage(endpointId: string, text: string, elementName = 'body'): void {
    const to = `${this.roomjid}/${endpointId}`;
    this.xmpp.send($msg({ to, type: 'chat' }).c(elementName).t(xmlText(text)));
  }

  /** https://xmpp.org/extensions/xep-0444.html; without a receiver it goes to everybody. */
  sendReaction(reaction: string, messageId: string, receiverId?: string): void {
    const to = receiverId ? `${this.roomjid}/${receiverId}` : this.roomjid;
    this.xmpp.send(
      $msg({ to, type: receiverId ? 'chat' : 'groupchat' })
        .c('reactions', { xmlns: 'urn:xmpp:reactions:0', id: messageId })
        .c('reaction')
        .t(xmlText(reaction)),
    );
  }

  setSubject(subject: string): void {
    // In a multi-user chat a message with a subject and no body is what changes the room's
    // subject.
    this.sendMessage(subject, 'subject');
  }

  setAffiliation(jid: string, affiliation: 'owner' | 'member' | 'none'): void {
    this.request(
      $iq({ type: 'set', to: this.roomjid })
        .c('query', { xmlns: MUC_ADMIN_NS })
        .c('item', { jid, affiliation }),
    );
  }

  kick(jid: string, reason = ''): void {
    this.request(
      $iq({ type: 'set', to: this.roomjid })
        .c('query', { xmlns: MUC_ADMIN_NS })
        .c('item', { nick: resourceOf(jid) ?? '', role: 'none' })
        .c('reason')
        .t(xmlText(reason)),
    );
  }

  muteParticipant(jid: string, muted: boolean, mediaType: MediaType): void {
    // Addressed to the focus and not to the participant, since a client obeys a mute request only
    // from the focus, as `handleRequest` does.
    this.request(
      $iq({ type: 'set', to: this.focusMucJid }).c(MUTE, {
        xmlns: CONFERENCING_NS,
        who: jid,
        media: mediaType,
        muted: String(muted),
      }),
    );
  }

  /** An empty password opens the room again. */
  lockRoom(
    password: string,
    onSuccess: () => void,
    onError: (error: unknown) => void,
    onNotSupported: () => void,
  ): void {
    // `onError` is the second argument of `then` and not a `catch`, so it hears of a failed
    // request but not of an error that `onSuccess` throws.
    lockRoom(this, password).then(
      isSupported => (isSupported ? onSuccess() : onNotSupported()),
      onError,
    );
  }

  /** Ends the conference for everybody. */
  end(): void {
    const to = this.xmpp.endConferenceComponentAddress ?? this.roomjid;
    this.request($iq({ type: 'set', to }).c(END_CONFERENCE, { xmlns: CONFERENCING_NS }));
  }

  /** The service calls phones itself, and tells their numbers elsewhere. */
  dial(_number: string): Promise<void> {
    return Promise.reject(new XmppError('feature-not-implemented'));
  }

  hangup(): Promise<void> {
    return Promise.resolve();
  }

  getPhoneNumber(): string | undefined {
    return undefined;
  }

  getPhonePin(): string | undefined {
    return undefined;
  }

  handlePresence(stanza: Element): void {
    const jid = stanza.getAttribute('from')!;
    const type = stanza.getAttribute('type');
    // Comes before the check of the resource, which would drop a refusal sent from the room's bare
    // address.
    if (type === 'error') return this.handlePresenceError(XmppError.fromStanza(stanza));
    const endpointId = resourceOf(jid);
    // No type means that somebody is there, 'unavailable' that he is gone. Other types, such as
    // 'subscribe', don't concern a room.
    if (!endpointId || (type && type !== 'unavailable')) return;
    // Whoever leaves has done with the others.
    if (this.state === 'leaving' && jid !== this.myroomjid) return;

    const presence = readPresence(stanza);
    const info = readOccupantInfo(presence);
    // The room sends our own presence back to us: that is how we learn that we are in, and with
    // 'unavailable' that we are out.
    if (jid === this.myroomjid) {
      if (type) this.handleOwnEnd(presence, info);
      else this.handleOwnPresence(info);
    } else if (this.isFocus(jid)) {
      if (type) this.eventEmitter.emit(XMPPEvents.FOCUS_LEFT);
      else this.handleFocusPresence(presence);
    } else if (type) {
      this.members.remove(jid, endpointId, presence, info);
    } else {
      this.members.update(jid, endpointId, presence, info);
    }
    // Follows the update of the members, so a listener doesn't run ahead of it. Elements of the
    // focus come through here as well, though it is no member.
    if (!type && jid !== this.myroomjid) this.callPresenceListeners(presence, endpointId, jid);
    this.eventEmitter.emit(XMPPEvents.PRESENCE_RECEIVED, {
      fromHiddenDomain: this.members.isHidden(info),
      presence: stanza,
    });
  }

  handleMessage(message: Element): void {
    const from = message.getAttribute('from')!;
    // The room itself speaks from its bare address, an occupant from one with a resource. Metadata
    // and changed settings count only from the room.
    const isFromRoom = from === this.roomjid;
    if (message.getAttribute('type') === 'error') {
      logger.warn('A message was refused:', XmppError.fromStanza(message).condition);
      return;
    }
    // What was said before we came, and what we said ourselves.
    if (from === this.myroomjid || childElement(message, 'delay')) return;
    for (const element of childElements(message)) {
      const text = element.textContent ?? '';
      if (element.localName === ROOM_METADATA && isFromRoom) {
        this.metadata.receive(text);
      } else if (element.localName === 'json-message') {
        this.eventEmitter.emit(XMPPEvents.JSON_MESSAGE_RECEIVED, from, JSON.parse(text));
      } else if (element.localName === 'x' && isFromRoom) {
        // The room's settings changed (XEP-0045, section 10.2.1).
        void this.loadRoomInfo();
      }
    }
  }

  /** A request from within the room, in our own namespace. */
  handleRequest(iq: Element): void {
    const mute = childElement(iq, MUTE);
    if (!mute) throw new XmppError('feature-not-implemented');
    if (!this.isFocus(iq.getAttribute('from') ?? '')) throw new XmppError('forbidden');
    // Nobody but the person himself switches his microphone or camera on.
    if (mute.getAttribute('muted') !== 'true') return;
    this.eventEmitter.emit(
      mute.getAttribute('media') === MediaType.VIDEO
        ? XMPPEvents.VIDEO_MUTED_BY_FOCUS
        : XMPPEvents.AUDIO_MUTED_BY_FOCUS,
      mute.getAttribute('actor'),
    );
  }

  /** The connection is gone, and we with it. */
  handleDisconnect(): void {
    // Each state has its own follow-up. When joined nobody waits, so the state is simply reset;
    // when joining the rejection runs through `enter` to `handleJoinError`, which resets it; when
    // leaving no answer can come any more, so the wait ends as fulfilled.
    const { state } = this;
    if (state === 'joined') this.state = 'outside';
    if (state === 'joining') this.entered?.reject(new XmppError('disconnected'));
    if (state === 'leaving') this.left?.resolve();
  }

  private async enter(password: string, replaceParticipant: boolean): Promise<void> {
    for (let conflicts = 0; ; conflicts++) {
      // `leave` may have run while the conference request or the last answer was awaited; sending
      // now would bring us back in.
      if (this.state !== 'joining') throw new XmppError('disconnected');
      this.entered = new Deferred();
      const presence = this.buildPresence();
      // `c` steps down into the new element and `up` climbs out again: the password has to lie
      // within `x`, the element for replacing a session beside it.
      presence.c('x', { xmlns: MUC_NS });
      if (password) presence.c('password').t(xmlText(password)).up();
      presence.up();
      if (replaceParticipant) presence.c(REPLACE_SESSION, { xmlns: CONFERENCING_NS });
      this.xmpp.send(presence);
      try {
        // The `await` matters: with a bare `return` the rejection would bypass this `catch`, and
        // no other name would be tried.
        return await this.entered;
      } catch (error) {
        // Counted from 0, so with a limit of 3 there are at most four attempts: the first name and
        // three random ones. Any other refusal ends the loop at once.
        if ((error as XmppError).condition !== 'conflict' || conflicts === MAX_NAME_CONFLICTS) {
          throw error;
        }
        this.myroomjid = `${this.roomjid}/${this.createResource(this.xmpp.getJid(), true)}`;
      }
    }
  }

  private buildPresence(): Builder {
    const presence = $pres({ to: this.myroomjid });
    this.presMap.writeTo(presence);
    return presence;
  }

  private handleJoinError({ condition, detail = '', text }: XmppError): void {
    // Reset before the event below, so its listener can call `join` again right away, for instance
    // with a password. After `leave` the state is 'leaving' and has to stay so until the cleanup
    // there.
    if (this.state === 'joining') this.state = 'outside';
    // We left ourselves, or the connection has told of its end.
    if (condition === 'disconnected') return;
    logger.error('The room could not be joined:', condition, detail);
    // The detail is the more exact of the two and goes first: 'not-allowed' with the detail
    // 'display-name-required' gives DISPLAY_NAME_REQUIRED. What neither finds becomes the general
    // error.
    const event = joinErrors[detail] ?? joinErrors[condition] ?? XMPPEvents.ROOM_CONNECT_ERROR;
    this.eventEmitter.emit(event, text || condition);
  }

  private handlePresenceError(error: XmppError): void {
    // A refusal while we are in concerns a later presence, and doesn't end our stay.
    if (this.state === 'joining') this.entered?.reject(error);
    else logger.warn('The presence was refused:', error.condition);
  }

  private handleOwnPresence({ role }: OccupantInfo): void {
    // Stands before the check of the state, because the role can also change later. On entering,
    // its event therefore precedes MUC_JOINED.
    if (role !== this.role) {
      this.role = role;
      this.eventEmitter.emit(XMPPEvents.LOCAL_ROLE_CHANGED, role);
    }
    // Our presence also comes back after later changes to it; only the one that answers `enter`
    // may go on from here.
    if (this.state !== 'joining') return;
    this.state = 'joined';
    this.connectionTimes['muc.joined'] = performance.now();
    // Whoever awaits `join` continues only after the current code has run, so the listeners of
    // MUC_JOINED come first.
    this.entered?.resolve();
    this.eventEmitter.emit(XMPPEvents.MUC_JOINED);
    // Nobody waits for it: we are in without it, and it catches its own errors.
    void this.loadRoomInfo();
  }

  private handleOwnEnd(presence: PresenceNode[], info: OccupantInfo): void {
    const { statusCodes, destroyed, reason, actorId } = info;
    // This is the answer that `leave` waits for. It emits MUC_LEFT itself, so none of the events
    // below may follow.
    if (this.state === 'leaving') return this.left?.resolve();
    if (this.state !== 'joined') return;
    this.state = 'outside';
    // True if one of the codes is there. As the branches run in order, '307' together with '321'
    // is reported as KICKED.
    const has = (...codes: string[]) => codes.some(code => statusCodes.includes(code));
    // https://xmpp.org/extensions/xep-0045.html#registrar-statuscodes
    if (destroyed) {
      this.eventEmitter.emit(XMPPEvents.MUC_DESTROYED, destroyed.reason);
    } else if (has('332')) {
      this.eventEmitter.emit(XMPPEvents.GRACEFUL_SHUTDOWN);
    } else if (has('301', '307')) {
      const isReplaced = !!findServiceNode(presence, REPLACED);
      const ownId = resourceOf(this.myroomjid);
      this.eventEmitter.emit(XMPPEvents.KICKED, true, actorId, ownId, reason, isReplaced);
    } else if (has('321', '322')) {
      this.eventEmitter.emit(XMPPEvents.MUC_DENIED_ACCESS, reason);
    } else {
      // Also covers an end that comes with no status code at all.
      this.eventEmitter.emit(XMPPEvents.FOCUS_DISCONNECTED, reason);
    }
  }

  private handleFocusPresence(presence: PresenceNode[]): void {
    const properties = presence.find(({ tagName }) => tagName === CONFERENCE_PROPERTIES);
    if (!properties) return;
    // Emitted for each focus presence that holds the element, with all its properties, whether or
    // not a value differs from the last time.
    this.eventEmitter.emit(
      XMPPEvents.CONFERENCE_PROPERTIES_CHANGED,
      Object.fromEntries(
        properties.children.map(({ attributes: { key, value } }) => [key, value ?? '']),
      ),
    );
  }

  private callPresenceListeners(presence: PresenceNode[], endpointId: string, jid: string): void {
    for (const node of presence) {
      for (const listener of this.presenceListeners.get(node.tagName) ?? []) {
        // Caught one by one, so a failing listener holds up neither the others nor the
        // PRESENCE_RECEIVED event after them.
        try {
          listener(node, endpointId, jid);
        } catch (error) {
          logger.error(`The presence element "${node.tagName}" could not be handled`, error);
        }
      }
    }
  }

  private async loadRoomInfo(): Promise<void> {
    const { xmpp, roomjid } = this;
    try {
      const info = await xmpp.sendIq(
        $iq({ type: 'get', to: roomjid }).c('query', { xmlns: DISCO_INFO_NS }),
      );
      const features = Array.from(info.getElementsByTagName('feature'), feature =>
        feature.getAttribute('var'),
      );
      // Assigned on each load, so it also goes back to false when the room is opened.
      this.membersOnlyEnabled = features.includes('muc_membersonly');
      if (features.includes(CONFERENCING_NS)) xmpp.endConferenceComponentAddress = roomjid;
      const meetingId = Array.from(info.getElementsByTagName('field')).find(
        field => field.getAttribute('var') === MEETING_ID_FIELD,
      )?.textContent;
      // The information is loaded again whenever the settings change, but the same id is reported
      // only once.
      if (!meetingId || meetingId === this.meetingId) return;
      this.meetingId = meetingId;
      this.eventEmitter.emit(XMPPEvents.MEETING_ID_SET, meetingId);
    } catch (error) {
      // Once we are out, a failed query is to be expected and not worth a line.
      if (this.joined) logger.warn('The room tells nothing about itself', error);
    }
  }

  /** For what nobody waits for. */
  private request(iq: Builder): void {
    // Caught here, or a refusal would be an unhandled rejection. Callers such as `kick` thus learn
    // nothing of a failure; it is only logged.
    this.xmpp.sendIq(iq).catch(({ message }) => logger.error('A request was refused:', message));
  }
}
