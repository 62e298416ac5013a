import type { VantroConnection } from '../VantroConnection';
import type { CreateVADProcessor } from '../modules/detection/VADAudioAnalyser';

interface CodecOptions {
  codecPreferenceOrder?: unknown[];
  mobileCodecPreferenceOrder?: unknown[];
  disabledCodec?: unknown;
  preferredCodec?: unknown;
  screenshareCodec?: unknown;
  mobileScreenshareCodec?: unknown;
}

/** What the caller may set. Signalling and the media layer read options of their own from it. */
export interface ConferenceConfig {
  statisticsId?: string;
  statisticsDisplayName?: string;
  /** By which the statistics know the conference. */
  confID?: string;
  applicationName?: string;
  /** Milliseconds, as all intervals. */
  pcStatsInterval?: number;
  longTasksStatsInterval?: number;
  /** Kilobits per second that a sender may reach at once. */
  startBitrate?: number;
  disableLocalStats?: boolean;
  /** The others are not told how good our connection is. */
  disableLocalStatsBroadcast?: boolean;
  e2eping?: {
    enabled?: boolean;
    numRequests?: number;
    maxConferenceSize?: number;
    maxMessagesPerSecond?: number;
  };
  enableTalkWhileMuted?: boolean;
  enableNoisyMicDetection?: boolean;
  createVADProcessor?: CreateVADProcessor;
  /** No more videos than this, whatever happens; -1 for all. */
  channelLastN?: number;
  startLastN?: number;
  /** Who comes after so many others starts muted; -1 for nobody. */
  startAudioMuted?: number;
  startVideoMuted?: number;
  /** Whoever connects from this domain isn't shown: recorders, for one. */
  hiddenDomain?: string;
  transcriptionLanguage?: string;
  deploymentInfo?: { userRegion?: string };
  desktopSharingFrameRate?: { min?: number; max?: number };
  /** Media past the bridge when there are only two; without this it is allowed. */
  p2p?: CodecOptions & { enabled?: boolean; /** Seconds. */ backToP2PDelay?: unknown };
  videoQuality?: CodecOptions & { enableAdaptiveMode?: boolean; ssPreferredCodec?: string };
  testing?: {
    allowMultipleTracks?: boolean;
    enableAV1ForFF?: boolean;
    lastNRampupTime?: number;
    p2pTestMode?: boolean;
    forceInitiator?: boolean;
    forceResponder?: boolean;
  };
  [option: string]: unknown;
}

export interface ConferenceOptions {
  /** In lower case, as the service has it. */
  name: string;
  config: ConferenceConfig;
  connection: VantroConnection;
  customDomain?: string;
}
