/*
 * Connects a conference with its four sources of news: the signalling connection, the media layer,
 * the chat room and the statistics. Each setup method subscribes to one source and either calls
 * the conference, which then updates its own state, or passes the news on through the conference's
 * emitter. Failures from the room are translated into conference errors and end in one event. Only
 * the listeners on the connection are kept for removal, and the room must exist before its
 * listeners are set up.
 */
import { CONFERENCE_FAILURE, FOCUS_NICKNAME } from '../contract/signalling';
import type { ConferenceFailureReason } from '../contract/signalling';
import type { VantroConference } from './VantroConference';
import type { VantroParticipant } from './VantroParticipant';
import { VantroConferenceErrors } from './errors';
import { RTCEvents, VantroConferenceEvents, VantroTrackEvents, XMPPEvents } from './events';
import type { VantroLocalTrack } from './modules/RTC/VantroLocalTrack';
import type { JingleMediaSession } from './modules/jingle/JingleMediaSession';
import { getLogger } from './modules/util/logger';
import { bareJid, resourceOf } from './modules/xmpp/jid';

/**
 * Used where a track can't be muted, which nobody waits for.
 */
const logger = getLogger('ConferenceEventManager');

/** What ends a conference, or keeps it from beginning, as the room tells it. */
const failures: Record<string, string> = {
  [XMPPEvents.AUTHENTICATION_REQUIRED]: VantroConferenceErrors.AUTHENTICATION_REQUIRED,
  [XMPPEvents.DISPLAY_NAME_REQUIRED]: VantroConferenceErrors.DISPLAY_NAME_REQUIRED,
  [XMPPEvents.FOCUS_DISCONNECTED]: VantroConferenceErrors.FOCUS_DISCONNECTED,
  [XMPPEvents.FOCUS_LEFT]: VantroConferenceErrors.FOCUS_LEFT,
  [XMPPEvents.GRACEFUL_SHUTDOWN]: VantroConferenceErrors.GRACEFUL_SHUTDOWN,
  [XMPPEvents.MUC_DENIED_ACCESS]: VantroConferenceErrors.CONFERENCE_ACCESS_DENIED,
  [XMPPEvents.MUC_DESTROYED]: VantroConferenceErrors.CONFERENCE_DESTROYED,
  [XMPPEvents.PASSWORD_REQUIRED]: VantroConferenceErrors.PASSWORD_REQUIRED,
  [XMPPEvents.ROOM_CONNECT_ERROR]: VantroConferenceErrors.CONNECTION_ERROR,
  [XMPPEvents.ROOM_CONNECT_MEMBERS_ONLY_ERROR]: VantroConferenceErrors.MEMBERS_ONLY_ERROR,
  [XMPPEvents.ROOM_CONNECT_NOT_ALLOWED_ERROR]: VantroConferenceErrors.NOT_ALLOWED_ERROR,
  [XMPPEvents.ROOM_MAX_USERS_ERROR]: VantroConferenceErrors.CONFERENCE_MAX_USERS,
};

/**
 * The focus gives its reason as text in a presence. A reason that isn't a key here has no error
 * and is ignored.
 */
const failuresOfFocus: Record<ConferenceFailureReason, string> = {
  'bridge-not-available': VantroConferenceErrors.VIDEO_BRIDGE_NOT_AVAILABLE,
  'focus-disconnected': VantroConferenceErrors.FOCUS_DISCONNECTED,
  'incompatible-versions': VantroConferenceErrors.INCOMPATIBLE_SERVER_VERSIONS,
  restarted: VantroConferenceErrors.CONFERENCE_RESTARTED,
};

/** Takes what signalling and the media layer report to the conference that it is about. */
export class ConferenceEventManager {
  /**
   * Functions that each take one listener off the connection; empty before the setup and after the
   * removal.
   */
  private removeConnectionListeners: (() => void)[] = [];

  constructor(private readonly conference: VantroConference) {}

  /** A connection can carry several conferences, and its media sessions belong to one each. */
  setupXMPPListeners(): void {
    const { conference } = this;
    const { xmpp } = conference;
    // Subscribes to a session event on the shared connection, lets through only sessions of this
    // conference, and returns the function that unsubscribes.
    const follow = <Details extends unknown[]>(
      event: string,
      handle: (session: JingleMediaSession, ...details: Details) => void,
    ) =>
      xmpp.addListener(event, (session: JingleMediaSession, ...details: Details) => {
        if (bareJid(session.remoteJid) === conference.room?.roomjid) handle(session, ...details);
      });
    // Replaces the former list, so `removeXMPPListeners` has to run before a second setup;
    // otherwise the earlier listeners could no longer be removed and each event would be handled
    // twice.
    this.removeConnectionListeners = [
      follow(XMPPEvents.CALL_INCOMING, (session, offer: Element, now: number) =>
        conference.onIncomingCall(session, offer, now),
      ),
      follow(XMPPEvents.CALL_ACCEPTED, (session, answer: Element) =>
        conference.onCallAccepted(session, answer),
      ),
      follow(XMPPEvents.TRANSPORT_INFO, (session, candidates: Element) =>
        conference.onTransportInfo(session, candidates),
      ),
      follow(XMPPEvents.CALL_ENDED, (session, condition?: string, text?: string) =>
        conference.onCallEnded(session, condition, text),
      ),
    ];
  }

  removeXMPPListeners(): void {
    // Can be called again without harm, since the list is emptied right after.
    for (const remove of this.removeConnectionListeners) remove();
    this.removeConnectionListeners = [];
  }

  setupRTCListeners(): void {
    const { conference } = this;
    const { rtc } = conference;
    // Passes an event on under another name with its arguments unchanged.
    const pass = (event: string, conferenceEvent: string) =>
      rtc.on(event, (...details) => conference.eventEmitter.emit(conferenceEvent, ...details));

    // Tracks go through the conference and not straight to its listeners, so it can do its own
    // part first.
    rtc.on(RTCEvents.REMOTE_TRACK_ADDED, track => conference.onRemoteTrackAdded(track));
    rtc.on(RTCEvents.REMOTE_TRACK_REMOVED, track => conference.onRemoteTrackRemoved(track));
    rtc.on(RTCEvents.ENDPOINT_MESSAGE_RECEIVED, (from: string, payload: unknown) =>
      this.reportMessage(from, payload),
    );
    rtc.on(RTCEvents.ENDPOINT_STATS_RECEIVED, (from: string, stats: unknown) => {
      const participant = conference.getParticipantById(from);
      // Statistics of somebody who isn't in the list, for instance because he has just left, are
      // dropped: the event promises a participant, not an id.
      if (!participant) return;
      conference.eventEmitter.emit(
        VantroConferenceEvents.ENDPOINT_STATS_RECEIVED,
        participant,
        stats,
      );
    });
    // The order of speakers is taken over even if the dominant one stays. After "a" with ["b",
    // "c"] the list is a, b, c; "a" with ["c", "b"] then makes it a, c, b but emits nothing.
    rtc.on(RTCEvents.DOMINANT_SPEAKER_CHANGED, (speaker: string, previous: string[] = []) => {
      conference.statistics.setSpeakerList([speaker, ...previous]);
      if (conference.lastDominantSpeaker === speaker) return;
      // Set before the event, so that a listener who reads it from the conference finds the new
      // speaker.
      conference.lastDominantSpeaker = speaker;
      conference.eventEmitter.emit(
        VantroConferenceEvents.DOMINANT_SPEAKER_CHANGED,
        speaker,
        previous,
      );
    });
    pass(RTCEvents.BRIDGE_BWE_STATS_RECEIVED, VantroConferenceEvents.BRIDGE_BWE_STATS_RECEIVED);
    pass(RTCEvents.FORWARDED_SOURCES_CHANGED, VantroConferenceEvents.FORWARDED_SOURCES_CHANGED);
    pass(RTCEvents.DATA_CHANNEL_OPEN, VantroConferenceEvents.DATA_CHANNEL_OPENED);
    pass(RTCEvents.DATA_CHANNEL_CLOSED, VantroConferenceEvents.DATA_CHANNEL_CLOSED);
  }

  setupChatRoomListeners(): void {
    const { conference } = this;
    const { eventEmitter } = conference;
    // The room has to be there by now; unlike the connection's listeners, these are attached to it
    // directly.
    const room = conference.room!;

    room.on(XMPPEvents.MUC_JOINED, () => {
      // Before the event, so that listeners to CONFERENCE_JOINED find this step done.
      conference._onMucJoined();
      eventEmitter.emit(VantroConferenceEvents.CONFERENCE_JOINED);
    });
    room.on(XMPPEvents.MUC_LEFT, () => eventEmitter.emit(VantroConferenceEvents.CONFERENCE_LEFT));
    room.on(XMPPEvents.MEETING_ID_SET, (id: string) =>
      eventEmitter.emit(VantroConferenceEvents.CONFERENCE_UNIQUE_ID_SET, id),
    );

    // The methods below take the room's arguments as they come. `bind` is needed because the
    // emitter wouldn't call them with the conference as `this`.
    room.on(XMPPEvents.MUC_MEMBER_JOINED, conference.onMemberJoined.bind(conference));
    room.on(XMPPEvents.MUC_MEMBER_LEFT, conference.onMemberLeft.bind(conference));
    room.on(XMPPEvents.KICKED, conference.onMemberKicked.bind(conference));
    room.on(XMPPEvents.DISPLAY_NAME_CHANGED, conference.onDisplayNameChanged.bind(conference));
    room.on(XMPPEvents.MUC_ROLE_CHANGED, conference.onUserRoleChanged.bind(conference));
    room.on(XMPPEvents.LOCAL_ROLE_CHANGED, conference.onLocalRoleChanged.bind(conference));
    room.on(XMPPEvents.SILENT_STATUS_CHANGED, conference.onSilentStatusChanged.bind(conference));
    room.on(
      XMPPEvents.MUC_MEMBER_BOT_TYPE_CHANGED,
      conference._onMemberBotTypeChanged.bind(conference),
    );
    // Properties are passed to the participant, who holds them; those of an endpoint that isn't in
    // the list are dropped.
    room.setParticipantPropertyListener((endpointId, name, value) =>
      conference.getParticipantById(endpointId)?.setProperty(name, value),
    );
    // The room gives the full address here, while participants are found by its resource.
    room.on(XMPPEvents.PARTICIPANT_FEATURES_CHANGED, (jid: string, features?: Set<string>) =>
      conference.getParticipantById(resourceOf(jid))?.setFeatures(features),
    );

    const pass = (event: string, conferenceEvent: string) =>
      room.on(event, (...details) => eventEmitter.emit(conferenceEvent, ...details));
    pass(XMPPEvents.RECORDER_STATE_CHANGED, VantroConferenceEvents.RECORDER_STATE_CHANGED);
    pass(
      XMPPEvents.VIDEO_SIP_GW_SESSION_STATE_CHANGED,
      VantroConferenceEvents.VIDEO_SIP_GW_SESSION_STATE_CHANGED,
    );

    // The resource of the sender's address is his id. An address without one is the room itself
    // and becomes '', which `reportMessage` takes for the service.
    room.on(XMPPEvents.JSON_MESSAGE_RECEIVED, (from: string, payload: unknown) =>
      this.reportMessage(resourceOf(from) ?? '', payload),
    );

    // The flag and the actor are set before the track is muted, so that whoever handles the mute
    // can tell who caused it. Without a microphone track the flag is still set.
    room.on(XMPPEvents.AUDIO_MUTED_BY_FOCUS, (actor: string) => {
      conference.isMutedByFocus = true;
      conference.mutedByFocusActor = actor;
      mute(conference.getLocalAudioTrack());
    });
    room.on(XMPPEvents.VIDEO_MUTED_BY_FOCUS, (actor: string) => {
      conference.isVideoMutedByFocus = true;
      conference.mutedVideoByFocusActor = actor;
      // There can be several video tracks, such as camera and screen, and all are muted; if one
      // fails, the others still follow.
      for (const track of conference.getLocalVideoTracks()) mute(track);
    });

    // All failures from the room leave through this one event: the error first, then the room's
    // reason, or undefined if it gave none.
    const fail = (error: string, reason?: unknown) =>
      eventEmitter.emit(VantroConferenceEvents.CONFERENCE_FAILED, error, reason);
    // Subscribes once per row of the table, so a new failure needs only a new row there.
    for (const [event, error] of Object.entries(failures)) {
      room.on(event, (reason?: unknown) => fail(error, reason));
    }
    room.addPresenceListener(CONFERENCE_FAILURE, ({ attributes }, _endpointId, jid) => {
      const error = failuresOfFocus[attributes.reason as ConferenceFailureReason];
      // Every occupant can put this element into his presence. Without the check of the sender,
      // any of them could end the conference for the others.
      if (error && room.isFocus(jid)) fail(error);
    });
  }

  setupStatisticsListeners(): void {
    const { statistics, eventEmitter } = this.conference;
    // Levels come by SSRC, and the track is looked up at each report: our own through the peer
    // connection, others by a search among the remote tracks. If the track is already gone, the
    // level is dropped.
    statistics.addAudioLevelListener((peerconnection, ssrc, level, isLocal) => {
      const track = isLocal
        ? peerconnection.getTrackBySSRC(ssrc)
        : peerconnection.getRemoteTracks().find(remote => remote.getSSRC() === ssrc);
      // Goes out on the track's own emitter, so whoever wants a level listens to that track and
      // not to the conference.
      track?.eventEmitter.emit(VantroTrackEvents.TRACK_AUDIO_LEVEL_CHANGED, level, peerconnection);
    });
    statistics.addEncodeTimeStatsListener((peerconnection, stats) =>
      eventEmitter.emit(VantroConferenceEvents.ENCODE_TIME_STATS_RECEIVED, peerconnection, stats),
    );
    // Passed on while the statistics still exist, so listeners can take a last look at them.
    statistics.addBeforeDisposedListener(() =>
      eventEmitter.emit(VantroConferenceEvents.BEFORE_STATISTICS_DISPOSED),
    );
  }

  /** The service speaks too: as the focus, or without a name. Whoever else isn't there can't. */
  private reportMessage(from: string, payload: unknown): void {
    const { conference } = this;
    const isFromService = from === '' || from === FOCUS_NICKNAME;
    // A known participant comes first. For the service a small object with nothing but `getId`
    // takes his place, so listeners can ask for the id in both cases but must not count on more.
    // With "1a2b3c4d" not in the list, the result is undefined and the message is dropped.
    const sender: Pick<VantroParticipant, 'getId'> | undefined =
      conference.getParticipantById(from) ?? (isFromService ? { getId: () => from } : undefined);
    if (!sender) return;
    conference.eventEmitter.emit(VantroConferenceEvents.ENDPOINT_MESSAGE_RECEIVED, sender, payload);
  }
}

/** Its mute event carries whoever asked for it. */
function mute(track: VantroLocalTrack | undefined): void {
  // Without a track the whole chain is skipped, `catch` included. The callers don't wait for the
  // promise, so a failure has to be caught here or it would be an unhandled rejection.
  track?.mute().catch(error => logger.error('A track could not be muted', error));
}
