import type { VantroConference } from '../VantroConference';
import type { TracedPeerConnection } from '../modules/RTC/TracedPeerConnection';
import { childElements } from '../modules/jingle/elements';
import { getLogger } from '../modules/util/logger';

const logger = getLogger('VantroConference');

export interface BridgeChannelOptions {
  /** The data channel of the media session, where it is offered. */
  preferSctp?: boolean;
  /** A host that is only used when there is no other. */
  ignoreDomain?: string;
}

/** Opens the message channel to the bridge that the offer and our options have in common. */
export function openBridgeChannel(
  conference: VantroConference,
  jingle: Element,
  peerconnection: TracedPeerConnection,
): void {
  const { preferSctp = true, ignoreDomain } = conference.connection.options.bridgeChannel ?? {};
  const contents = childElements(jingle, 'content');
  const isSctpOffered = contents.some(content => content.getAttribute('name') === 'data');
  logger.info(`SCTP: offered=${isSctpOffered} preferred=${preferSctp}`);

  const url = isSctpOffered && preferSctp ? undefined : chooseUrl(contents, ignoreDomain);
  if (url) {
    conference.rtc.initializeBridgeChannel(null, url);
  } else if (isSctpOffered) {
    conference.rtc.initializeBridgeChannel(peerconnection, null);
  } else {
    logger.warn('Neither SCTP nor a websocket is available. Will not initialize bridge channel.');
  }
}

function chooseUrl(contents: Element[], ignoreDomain: string | undefined): string | undefined {
  const urls = contents
    .flatMap(content => childElements(content, 'transport'))
    .flatMap(transport => childElements(transport, 'web-socket'))
    .flatMap(socket => socket.getAttribute('url') ?? []);
  for (const url of urls) {
    if (new URL(url).hostname !== ignoreDomain) {
      logger.info(`Using bridge channel url ${url}`);
      return url;
    }
    logger.info(`Ignored the bridge channel url ${url}`);
  }
  if (urls[0]) logger.info(`Falling back to ${urls[0]}`);
  return urls[0];
}
