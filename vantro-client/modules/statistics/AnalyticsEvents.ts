/**
 * Names the analytics events and builds their records; nothing is sent from here. The builders put
 * their arguments into a plain object and pass it through `operational`, which adds the type, so
 * they differ only in the action, source, subject and attributes they fill in. The result is meant
 * for `Statistics.sendAnalytics`, whose sink writes it as JSON, where fields left undefined
 * disappear.
 */
export const AnalyticsEvents = {
  ACTION_JINGLE_RESTART: 'restart',
  ACTION_JINGLE_SA_TIMEOUT: 'session-accept.timeout',
  ACTION_JINGLE_SI_RECEIVED: 'session-initiate.received',
  ACTION_JINGLE_SI_TIMEOUT: 'session-initiate.timeout',
  ACTION_JINGLE_TERMINATE: 'terminate',
  ACTION_VORLIX_ICE_FAILED: 'vorlix.ice.failed',
  ACTION_P2P_DECLINED: 'decline',
  ACTION_P2P_ESTABLISHED: 'established',
  ACTION_P2P_FAILED: 'failed',
  ACTION_P2P_SWITCH_TO_VORLIX: 'switch.to.vorlix',
  AVAILABLE_DEVICE: 'available.device',
  CONNECTION_DISCONNECTED: 'connection.disconnected',
  FEEDBACK: 'feedback',
  ICE_DURATION: 'ice.duration',
  ICE_ESTABLISHMENT_DURATION_DIFF: 'ice.establishment.duration.diff',
  ICE_STATE_CHANGED: 'ice.state.changed',
  NO_BYTES_SENT: 'track.no-bytes-sent',
  TRACK_UNMUTED: 'track.unmuted',
  TYPE_OPERATIONAL: 'operational',
  TYPE_PAGE: 'page',
  TYPE_TRACK: 'track',
  TYPE_UI: 'ui',
  VIDEO_CODEC_CHANGED: 'quality.video-codec-changed',
} as const;

/**
 * Makes each name importable on its own, with the literal type that `as const` gave it.
 * `operational` below uses one of these, too.
 */
export const {
  ACTION_JINGLE_RESTART,
  ACTION_JINGLE_SA_TIMEOUT,
  ACTION_JINGLE_SI_RECEIVED,
  ACTION_JINGLE_SI_TIMEOUT,
  ACTION_JINGLE_TERMINATE,
  ACTION_VORLIX_ICE_FAILED,
  ACTION_P2P_DECLINED,
  ACTION_P2P_ESTABLISHED,
  ACTION_P2P_FAILED,
  ACTION_P2P_SWITCH_TO_VORLIX,
  AVAILABLE_DEVICE,
  CONNECTION_DISCONNECTED,
  FEEDBACK,
  ICE_DURATION,
  ICE_ESTABLISHMENT_DURATION_DIFF,
  ICE_STATE_CHANGED,
  NO_BYTES_SENT,
  TRACK_UNMUTED,
  TYPE_OPERATIONAL,
  TYPE_PAGE,
  TYPE_TRACK,
  TYPE_UI,
  VIDEO_CODEC_CHANGED,
} = AnalyticsEvents;

type Attributes = Record<string, unknown>;

/**
 * Only the type is required. Some events are known by `action`, others by `name`, so a reader of
 * the records can't count on either.
 */
export interface AnalyticsEvent {
  type: string;
  action?: string;
  actionSubject?: string;
  source?: string;
  attributes?: Attributes;
  name?: string;
  mediaType?: string;
}

/**
 * `Omit` keeps callers from passing a type of their own, which the spread after it would otherwise
 * let win.
 */
const operational = (event: Omit<AnalyticsEvent, 'type'>): AnalyticsEvent => ({
  type: TYPE_OPERATIONAL,
  ...event,
});

/**
 * Both sets of levels are passed through as they come, under the user's id.
 */
export const createAudioOutputProblemEvent = (
  userID: string,
  localAudioLevels: unknown,
  remoteAudioLevels: unknown,
) =>
  operational({
    action: 'audio.output.problem',
    attributes: { userID, localAudioLevels, remoteAudioLevels },
  });

/**
 * The action reads `bridge-channel.error` whatever the code is; only `code` and `reason` tell one
 * closing from another.
 */
export const createBridgeChannelClosedEvent = (code: unknown, reason: unknown) =>
  operational({ action: 'bridge-channel.error', attributes: { code, reason } });

export const createBridgeDownEvent = () =>
  operational({ action: 'bridge.down', actionSubject: 'bridge.down' });

/**
 * The caller chooses the action, and the fixed source marks it as one of the conference. Without
 * attributes the field stays undefined and is missing from the JSON.
 */
export const createConferenceEvent = (action: string, attributes?: Attributes) =>
  operational({ action, attributes, source: 'conference' });

/** A detail of the same name wins. */
export const createConnectionFailedEvent = (
  errorType: unknown,
  errorMessage: unknown,
  details?: Attributes,
) =>
  operational({
    action: 'connection.failed',
    attributes: { error_type: errorType, error_message: errorMessage, ...details },
  });

/**
 * Action and source are the same for each stage; the stage itself is in `actionSubject`.
 */
export const createConnectionStageReachedEvent = (actionSubject: string, attributes?: Attributes) =>
  operational({
    action: 'connection.stage.reached',
    actionSubject,
    attributes,
    source: 'connection.stage.reached',
  });

/**
 * Identified by `name` and has no action, unlike the other events built here.
 */
export const createE2eRttEvent = (participantId: string, region: unknown, rtt: number) =>
  operational({ name: 'e2e_rtt', attributes: { participant_id: participantId, region, rtt } });

export const createFocusLeftEvent = () =>
  operational({ action: 'focus.left', actionSubject: 'focus.left' });

/**
 * The default gives an empty `attributes` object in the record, where `createConferenceEvent`
 * would leave the field out.
 */
export const createGetUserMediaEvent = (action: string, attributes: Attributes = {}) =>
  operational({ source: 'get.user.media', action, attributes });

export const createJingleEvent = (action: string, attributes: Attributes = {}) =>
  operational({ action, source: 'jingle', attributes });

/**
 * Sets no source, so the action has to say by itself what happened.
 */
export const createVorlixIceFailedEvent = (action: string, attributes: Attributes = {}) =>
  operational({ action, attributes });

/**
 * The media type is one of the attributes here, as `media_type`, whereas
 * `createRemotelyMutedEvent` puts it at the top of the record as `mediaType`.
 */
export const createNoDataFromSourceEvent = (mediaType: string, value: unknown) =>
  operational({
    action: 'track.no.data.from.source',
    attributes: { media_type: mediaType, value },
  });

export const createP2PEvent = (action: string, attributes: Attributes = {}) =>
  operational({ action, source: 'p2p', attributes });

/**
 * Shares the action `duration` with `createTrackStreamingStatusEvent`; the source is what keeps
 * the two apart.
 */
export const createParticipantConnectionStatusEvent = (attributes: Attributes = {}) =>
  operational({ source: 'peer.conn.status', action: 'duration', attributes });

export const createRemotelyMutedEvent = (mediaType: string) =>
  operational({ action: 'remotely.muted', mediaType });

export const createRtpStatsEvent = (attributes?: Attributes) =>
  operational({ action: 'rtp.stats', attributes });

export const createRttByRegionEvent = (attributes?: Attributes) =>
  operational({ action: 'rtt.by.region', attributes });

export const createTrackStreamingStatusEvent = (attributes: Attributes = {}) =>
  operational({ source: 'track.streaming.status', action: 'duration', attributes });

export const createTransportStatsEvent = (attributes?: Attributes) =>
  operational({ action: 'transport.stats', attributes });

/**
 * A connection stage like the others: `createTtfmEvent({ value: 1200 })` has the action
 * `connection.stage.reached`, the subject `ttfm` and the value among its attributes.
 */
export const createTtfmEvent = (attributes?: Attributes) =>
  createConnectionStageReachedEvent('ttfm', attributes);
