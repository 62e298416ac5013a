import type { VantroConnection } from '../VantroConnection';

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
  p2p?: CodecOptions & { enabled?: boolean };
  videoQuality?: CodecOptions & { enableAdaptiveMode?: boolean; ssPreferredCodec?: string };
  testing?: {
    allowMultipleTracks?: boolean;
    enableAV1ForFF?: boolean;
    lastNRampupTime?: number;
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
