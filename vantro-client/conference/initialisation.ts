/*
 * Builds the parts of a conference and wires them together in one synchronous pass. The parts are
 * stored on the conference itself, and later steps read what earlier ones put there: the
 * statistics id goes to the room and to the statistics, and the quality controller supplies the
 * codec list announced at the end. Events of the room, the signalling layer and the voice
 * detections go to the conference's handlers or out through its `eventEmitter`. The remaining
 * helpers turn the caller's loosely typed config into settings for the parts.
 */
import type { VantroConference } from '../VantroConference';
import { RTCEvents, VantroConferenceEvents, XMPPEvents } from '../events';
import { CodecMimeType } from '../mediaTypes';
import type { VideoType } from '../mediaTypes';
import { RTCService } from '../modules/RTC/RTCService';
import { P2PDominantSpeakerDetection } from '../modules/detection/P2PDominantSpeakerDetection';
import { VADAudioAnalyser } from '../modules/detection/VADAudioAnalyser';
import type { VADDetection } from '../modules/detection/VADDetection';
import { VADNoiseDetection } from '../modules/detection/VADNoiseDetection';
import { VADTalkMutedDetection } from '../modules/detection/VADTalkMutedDetection';
import { E2ePing } from '../modules/e2eping/e2eping';
import { Vorlix121EventGenerator } from '../modules/event/Vorlix121EventGenerator';
import type { CodecSettings } from '../modules/qualitycontrol/CodecSelection';
import { QualityController } from '../modules/qualitycontrol/QualityController';
import type { QualityOptions } from '../modules/qualitycontrol/QualityController';
import { Settings } from '../modules/settings/Settings';
import { SignalingEvents } from '../modules/signaling/SignalingEvents';
import { getMediaTypeFromSourceName } from '../modules/signaling/sourceNames';
import { Statistics } from '../modules/statistics/Statistics';
import { browser } from '../modules/util/EngineCapabilities';
import { randomHexString } from '../modules/util/RandomHelpers';
import { getLogger } from '../modules/util/logger';
import type { ConferenceConfig } from './ConferenceOptions';
import { sendBridgeVideoType } from './bridgeVideoType';
import { reportRefusedSource } from './localTracks';

const logger = getLogger('VantroConference');

/**
 * A conference in this language announces none.
 */
const DEFAULT_TRANSCRIPTION_LANGUAGE = 'en-US';
const DEFAULT_LAST_N_RAMPUP_TIME_MS = 60_000;

/**
 * The order matters: signalling is listened to before there is a room, the quality controller needs
 * the media layer, and the room's events reach a conference that has all its parts.
 */
export function initialise(conference: VantroConference): void {
  const { options, xmpp, eventManager } = conference;
  const { config, name } = options;
  eventManager.setupXMPPListeners();

  // An empty id counts as none here. This must be set before the room and the statistics are made,
  // as both take it from the conference.
  conference._statsCurrentId = config.statisticsId || Settings.statsUserName;
  // The config is copied, so the caller's object doesn't get the `statsId`.
  conference.room = xmpp.createRoom(
    name,
    { ...config, statsId: conference._statsCurrentId },
    createResource,
  );
  followSources(conference);
  followRoom(conference);

  if (config.e2eping?.enabled) conference.e2eping = createPing(conference);

  conference.rtc = new RTCService(conference, options);
  eventManager.setupRTCListeners();
  // Goes through the local video tracks whenever the channel opens, so the bridge learns the types
  // of tracks that were there before it.
  conference.rtc.on(RTCEvents.DATA_CHANNEL_OPEN, () => {
    for (const track of conference.getLocalVideoTracks()) sendBridgeVideoType(conference, track);
  });
  conference.qualityController = new QualityController(conference, readQualityOptions(config));

  conference.statistics = createStatistics(conference);

  eventManager.setupChatRoomListeners();
  eventManager.setupStatisticsListeners();
  detectVoices(conference);

  // Asks for the key and not for a truthy value, so that 0, no video at all, is passed on like
  // other numbers.
  if ('channelLastN' in config) conference.setLastN(config.channelLastN);
  conference.vorlix121Status = new Vorlix121EventGenerator(conference);
  conference.p2pDominantSpeakerDetection = new P2PDominantSpeakerDetection(conference);
  // Needs the quality controller from above, which knows the codec order.
  announceProperties(conference);
}

/** The occupant's name in the room, which is his endpoint id everywhere. */
export function createResource(jid: string, isRandom = false): string {
  // A jid that begins with eight hex digits keeps them as its resource: '1A2B3C4D-55@host' gives
  // '1a2b3c4d'. Others, such as 'anna@host', and calls with `isRandom` get eight random digits.
  const beginning = isRandom ? undefined : /^([0-9a-f]{8})[^@/]*@/i.exec(jid)?.[1];
  return beginning?.toLowerCase() ?? randomHexString(8);
}

function followSources(conference: VantroConference): void {
  const { _signalingLayer: signalingLayer, room } = conference;
  signalingLayer.setChatRoom(room);
  signalingLayer.on(
    SignalingEvents.SOURCE_UPDATED,
    (sourceName: string, endpointId: string, muted: boolean, videoType?: VideoType) => {
      // Sources of somebody who isn't among the participants are dropped, without an event.
      const participant = conference.getParticipantById(endpointId);
      if (!participant) return;
      const mediaType = getMediaTypeFromSourceName(sourceName);
      // Stored before the event goes out, so that listeners find the new state on the participant.
      participant._setSources(mediaType, muted, sourceName, videoType);
      conference.eventEmitter.emit(VantroConferenceEvents.PARTICIPANT_SOURCE_UPDATED, participant);
    },
  );
}

function followRoom(conference: VantroConference): void {
  const room = conference.room!;
  // One handler for three events: an accepted session, an added source and a removed one.
  const { _updateRoomPresence: updateRoomPresence } = conference;
  // Keeps what each `addListener` returns; a listener added outside this array would be missing
  // from it. The conference's handlers are passed as bare values, so one that uses `this` has to
  // be bound already.
  conference.removeRoomListeners = [
    room.addListener(XMPPEvents.CONNECTION_ESTABLISHED, conference._onIceConnectionEstablished),
    room.addListener(XMPPEvents.CONNECTION_ICE_FAILED, conference._onIceConnectionFailed),
    room.addListener(XMPPEvents.CONNECTION_INTERRUPTED, conference._onIceConnectionInterrupted),
    room.addListener(XMPPEvents.CONNECTION_RESTORED, conference._onIceConnectionRestored),
    room.addListener(XMPPEvents.CONFERENCE_PROPERTIES_CHANGED, conference._updateProperties),
    room.addListener(XMPPEvents.MEETING_ID_SET, conference._sendConferenceJoinAnalyticsEvent),
    room.addListener(XMPPEvents.SESSION_ACCEPT, updateRoomPresence),
    room.addListener(XMPPEvents.SOURCE_ADD, updateRoomPresence),
    room.addListener(XMPPEvents.SOURCE_REMOVE, updateRoomPresence),
    room.addListener(XMPPEvents.SOURCE_ADD_ERROR, (session, error, mediaType) =>
      reportRefusedSource(conference, session, error, mediaType),
    ),
  ];
}

/** Nobody depends on a single message of it. */
function createPing(conference: VantroConference): E2ePing {
  // Takes the sending as a callback, and what that throws ends in a warning instead of reaching
  // the ping.
  return new E2ePing(conference, conference.options.config, (message, to) => {
    try {
      conference.sendMessage(message, to, true);
    } catch {
      logger.warn('Failed to send E2E ping request or response.');
    }
  });
}

function createStatistics(conference: VantroConference): Statistics {
  const { options, _statsCurrentId: aliasName } = conference;
  const { name, config, connection } = options;
  // Without a `confID` the conference is known by domain and name: 'meet' and 'standup' give
  // 'meet/standup'. An empty `confID` or display name is treated as missing.
  const statistics = new Statistics(conference, {
    aliasName,
    userName: config.statisticsDisplayName || conference.myUserId(),
    confID: config.confID || `${connection.options.hosts.domain}/${name}`,
    roomName: name,
    applicationName: config.applicationName,
  });
  // `analytics` belongs to the class and not to the instance made above, so this property isn't
  // confined to one conference.
  Statistics.analytics.addPermanentProperties({ stats_name: aliasName });
  if (config.longTasksStatsInterval) statistics.attachLongTasksStats();
  return statistics;
}

function detectVoices(conference: VantroConference): void {
  const { enableTalkWhileMuted, enableNoisyMicDetection } = conference.options.config;
  if (enableTalkWhileMuted) {
    detect(conference, new VADTalkMutedDetection(), VantroConferenceEvents.TALK_WHILE_MUTED);
  }
  if (enableNoisyMicDetection) {
    detect(conference, new VADNoiseDetection(), VantroConferenceEvents.NOISY_MIC);
  }
}

/**
 * Translates the detection's own event into one of the conference. Without support in the browser
 * or without a processor nothing is set up, and the conference goes on without this event.
 */
function detect(conference: VantroConference, detection: VADDetection, event: string): void {
  if (!browser.supportsVADDetection()) return;
  const { createVADProcessor } = conference.options.config;
  if (!createVADProcessor) {
    logger.warn(`${event} needs a voice activity processor`);
    return;
  }
  // Made by the first detection that needs it and shared with the second; with both options off
  // there is none.
  conference._audioAnalyser ??= new VADAudioAnalyser(conference, createVADProcessor);
  conference._audioAnalyser.addVADDetectionService(detection);
  detection.on(detection.event, () => conference.eventEmitter.emit(event));
}

function announceProperties(conference: VantroConference): void {
  const { deploymentInfo, transcriptionLanguage } = conference.options.config;
  // Properties without a value aren't announced: no region, no 'region' property.
  if (deploymentInfo?.userRegion) {
    conference.setLocalParticipantProperty('region', deploymentInfo.userRegion);
  }
  const { codecController } = conference.qualityController;
  const codecs = codecController.getCodecPreferenceList('vorlix');
  conference.setLocalParticipantProperty('codecList', codecs.join(','));
  if (transcriptionLanguage && transcriptionLanguage !== DEFAULT_TRANSCRIPTION_LANGUAGE) {
    conference.setTranscriptionLanguage(transcriptionLanguage);
  }
}

/**
 * Bridge and direct connection get separate codec settings. `enableAV1ForFF` stands after the
 * spread in both: fixed to true for the direct one, left to the testing option for the other. A
 * ramp-up time of 0 is kept, since only a missing one is replaced.
 */
function readQualityOptions({ videoQuality, p2p, testing }: ConferenceConfig): QualityOptions {
  return {
    enableAdaptiveMode: videoQuality?.enableAdaptiveMode,
    lastNRampupTime: testing?.lastNRampupTime ?? DEFAULT_LAST_N_RAMPUP_TIME_MS,
    vorlix: { ...readCodecSettings(videoQuality), enableAV1ForFF: testing?.enableAV1ForFF },
    p2p: { ...readCodecSettings(p2p), enableAV1ForFF: true },
  };
}

function readCodecSettings(options: ConferenceConfig['videoQuality'] = {}): CodecSettings {
  // On mobile devices only the mobile order and the mobile screen sharing codec are read; there is
  // no falling back to the general ones.
  const isMobile = browser.isMobileDevice();
  const order = isMobile ? options.mobileCodecPreferenceOrder : options.codecPreferenceOrder;
  // Unknown entries vanish from the order, because `flatMap` flattens the empty array to nothing.
  // A missing order stays undefined and doesn't become an empty list.
  return {
    preferenceOrder: order?.flatMap(codec => readCodec(codec) ?? []),
    disabledCodec: readCodec(options.disabledCodec),
    preferredCodec: readCodec(options.preferredCodec),
    screenshareCodec: readCodec(
      isMobile ? options.mobileScreenshareCodec : options.screenshareCodec,
    ),
  };
}

function readCodec(name: unknown): CodecMimeType | undefined {
  // The config is untyped here: anything but a string gives undefined, and case doesn't matter, so
  // 'VP8' is compared as 'vp8'.
  const codec = typeof name === 'string' ? name.toLowerCase() : undefined;
  return Object.values(CodecMimeType).find(known => known === codec);
}
