import type { VantroConference } from '../VantroConference';
import { RTCEvents, VantroConferenceEvents, XMPPEvents } from '../events';
import { CodecMimeType } from '../mediaTypes';
import type { VideoType } from '../mediaTypes';
import { RTCService } from '../modules/RTC/RTCService';
import type { CodecSettings } from '../modules/qualitycontrol/CodecSelection';
import { QualityController } from '../modules/qualitycontrol/QualityController';
import type { QualityOptions } from '../modules/qualitycontrol/QualityController';
import { Settings } from '../modules/settings/Settings';
import { SignalingEvents } from '../modules/signaling/SignalingEvents';
import { getMediaTypeFromSourceName } from '../modules/signaling/sourceNames';
import { browser } from '../modules/util/EngineCapabilities';
import { randomHexString } from '../modules/util/RandomHelpers';
import type { ConferenceConfig } from './ConferenceOptions';
import { sendBridgeVideoType } from './bridgeVideoType';
import { reportRefusedSource } from './localTracks';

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

  conference._statsCurrentId = config.statisticsId || Settings.statsUserName;
  conference.room = xmpp.createRoom(
    name,
    { ...config, statsId: conference._statsCurrentId },
    createResource,
  );
  followSources(conference);
  followRoom(conference);

  conference.rtc = new RTCService(conference, options);
  eventManager.setupRTCListeners();
  conference.rtc.on(RTCEvents.DATA_CHANNEL_OPEN, () => {
    for (const track of conference.getLocalVideoTracks()) sendBridgeVideoType(conference, track);
  });
  conference.qualityController = new QualityController(conference, readQualityOptions(config));

  eventManager.setupChatRoomListeners();

  if ('channelLastN' in config) conference.setLastN(config.channelLastN);
  announceProperties(conference);
}

/** The occupant's name in the room, which is his endpoint id everywhere. */
export function createResource(jid: string, isRandom = false): string {
  const beginning = isRandom ? undefined : /^([0-9a-f]{8})[^@/]*@/i.exec(jid)?.[1];
  return beginning?.toLowerCase() ?? randomHexString(8);
}

function followSources(conference: VantroConference): void {
  const { _signalingLayer: signalingLayer, room } = conference;
  signalingLayer.setChatRoom(room);
  signalingLayer.on(
    SignalingEvents.SOURCE_UPDATED,
    (sourceName: string, endpointId: string, muted: boolean, videoType?: VideoType) => {
      const participant = conference.getParticipantById(endpointId);
      if (!participant) return;
      const mediaType = getMediaTypeFromSourceName(sourceName);
      participant._setSources(mediaType, muted, sourceName, videoType);
      conference.eventEmitter.emit(VantroConferenceEvents.PARTICIPANT_SOURCE_UPDATED, participant);
    },
  );
}

function followRoom(conference: VantroConference): void {
  const room = conference.room!;
  const { _updateRoomPresence: updateRoomPresence } = conference;
  conference.removeRoomListeners = [
    room.addListener(XMPPEvents.SESSION_ACCEPT, updateRoomPresence),
    room.addListener(XMPPEvents.SOURCE_ADD, updateRoomPresence),
    room.addListener(XMPPEvents.SOURCE_REMOVE, updateRoomPresence),
    room.addListener(XMPPEvents.SOURCE_ADD_ERROR, (session, error, mediaType) =>
      reportRefusedSource(conference, session, error, mediaType),
    ),
  ];
}

function announceProperties(conference: VantroConference): void {
  const { deploymentInfo, transcriptionLanguage } = conference.options.config;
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

function readQualityOptions({ videoQuality, p2p, testing }: ConferenceConfig): QualityOptions {
  return {
    enableAdaptiveMode: videoQuality?.enableAdaptiveMode,
    lastNRampupTime: testing?.lastNRampupTime ?? DEFAULT_LAST_N_RAMPUP_TIME_MS,
    vorlix: { ...readCodecSettings(videoQuality), enableAV1ForFF: testing?.enableAV1ForFF },
    p2p: { ...readCodecSettings(p2p), enableAV1ForFF: true },
  };
}

function readCodecSettings(options: ConferenceConfig['videoQuality'] = {}): CodecSettings {
  const isMobile = browser.isMobileDevice();
  const order = isMobile ? options.mobileCodecPreferenceOrder : options.codecPreferenceOrder;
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
  const codec = typeof name === 'string' ? name.toLowerCase() : undefined;
  return Object.values(CodecMimeType).find(known => known === codec);
}
