/*
 * Assembles the options for the library's start, for the signalling connection and for a
 * conference. Server URL, token, credentials and room name come from the caller, the app's name
 * and Wi-Fi statistics from the platform. Nothing is opened here; the functions just return
 * objects.
 */
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../../../contract/signalling';
import type { ConnectionOptions, InitOptions } from '../../../vantro-client';
import { deviceInfo, hostModules } from '../platform';
import type { MeldoRtkJoinArgs } from './records';

/**
 * Goes into both the initial and the conference options, so a change here reaches both.
 */
const media = {
  pcStatsInterval: 20_000,
  audioQuality: { stereo: false, enableOpusDtx: true },
  desktopSharingFrameRate: { max: 5 },
};

const initOptions: InitOptions = {
  ...media,
  audioLevelsInterval: 300,
  disableAudioLevels: true,
};

/**
 * Gives out the same object each time, so a caller that changed it would change it for the next
 * one too.
 */
export const buildInitOptions = () => initOptions;

export function buildConnectionOptions(
  serverURL: string,
  sessionToken: string,
  credentials: Pick<MeldoRtkJoinArgs, 'conferenceId' | 'pinCode' | 'ticketId'>,
): ConnectionOptions {
  // An environment variable wins over the contract's domain even when it is empty, because ??
  // skips only null and undefined. Expo puts in EXPO_PUBLIC_ values where the name is written out
  // in full, so a computed key wouldn't work.
  return {
    serviceUrl: getSignallingAddress(serverURL, sessionToken, credentials),
    flags: {
      sourceNameSignaling: true,
      sendMultipleVideoStreams: true,
      receiveMultipleVideoStreams: true,
      ssrcRewritingEnabled: false,
    },
    hosts: {
      domain: process.env.EXPO_PUBLIC_XMPP_DOMAIN ?? XMPP_DOMAIN,
      muc: process.env.EXPO_PUBLIC_XMPP_MUC_DOMAIN ?? MUC_DOMAIN,
    },
    websocketKeepAlive: 0,
    xmppPing: { interval: 15_000, timeout: 10_000, threshold: 3 },
    enableTcc: true,
    useTurnUdp: true,
    disableRtx: false,
  };
}

function getSignallingAddress(
  serverURL: string,
  sessionToken: string,
  {
    conferenceId,
    pinCode,
    ticketId,
  }: Pick<MeldoRtkJoinArgs, 'conferenceId' | 'pinCode' | 'ticketId'>,
): string {
  // host includes a port such as 8443 but no path. Text that isn't a URL throws here.
  const { protocol, host } = new URL(serverURL);
  const scheme = protocol === 'https:' ? 'wss:' : 'ws:';
  // The service issues ids and tokens in a form that an address can hold.
  let address = `${scheme}//${host}${SIGNALLING_PATH}?room=${conferenceId}&sessionToken=${sessionToken}`;
  // Unlike the id and the token, these are encoded: '1 2' becomes 1%202. An empty one adds no
  // parameter.
  if (pinCode) address += `&pinCode=${encodeURIComponent(pinCode)}`;
  if (ticketId) address += `&ticketId=${encodeURIComponent(ticketId)}`;
  return address;
}

export function buildConferenceOptions(serverURL: string, roomName: string) {
  return {
    ...media,
    confID: getStatisticsId(serverURL, roomName),
    applicationName: deviceInfo.getAppName(),
    enableNoisyMicDetection: false,
    disableSimulcast: false,
    disableRtx: false,
    startLastN: 6,
    e2eping: { pingInterval: -1 } as { enabled?: boolean },
    // All media go through the bridge.
    p2p: { enabled: false },
    videoQuality: {
      preferredCodec: 'vp8',
      screenshareCodec: 'h264',
      ssPreferredCodec: 'h264',
      enforcePreferredCodec: true,
      desktopBitrate: 2_000_000,
      maxBitratesVideo: {
        VP8: { low: 170_000, standard: 400_000, high: 1_100_000, ssHigh: 2_000_000 },
        VP9: { low: 110_000, standard: 250_000, high: 900_000, ssHigh: 2_000_000 },
      },
    },
    // The module is looked up at each call; where the host has none, the promise resolves to
    // undefined.
    getWiFiStatsMethod: async () => hostModules.WiFiStatsModule?.getWiFiStats(),
  };
}

/** The server's host and the room's name, which may come from an address or from a person. */
function getStatisticsId(serverURL: string, roomName: string): string {
  // Splitting comes before decoding, so an encoded slash stays within its part: 'a%2Fb' ends as
  // 'a%2fb'. The slash in front makes an empty first part, which join turns back into the leading
  // slash.
  const path = `/${roomName}`.split('/').map(formatBackendSafeRoomName).join('/');
  return new URL(serverURL).host + path;
}

function formatBackendSafeRoomName(name: string): string {
  // Decoding first makes 'Team Room' and 'Team%20Room' equal, and NFKC does the same for
  // full-width letters. The second toLowerCase is for the escapes: ü becomes %C3%BC, then %c3%bc.
  return encodeURIComponent(decode(name).normalize('NFKC').toLowerCase()).toLowerCase();
}

function decode(text: string): string {
  try {
    // Throws on a stray percent sign, as in '100%'; the name is then used undecoded.
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
