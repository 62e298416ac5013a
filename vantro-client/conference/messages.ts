/*
 * Checks what kind of message it is, gives it the form its way requires and sends it to one person
 * or to the whole room. An unfit type or a failed conversion is logged and ends the call with
 * nothing sent.
 */
import type { VantroConference } from '../VantroConference';
import { getLogger } from '../modules/util/logger';
import { VANTRO_MEET_MUC_TYPE } from '../modules/xmpp/features';

const logger = getLogger('VantroConference');

/** An object travels as JSON, through the room or over the bridge; a text only through the room. */
export function sendMessage(
  conference: VantroConference,
  message: unknown,
  to: string,
  isViaBridge: boolean,
): void {
  // `typeof null` is 'object' too, so null is excluded by hand and refused below.
  const isObject = typeof message === 'object' && message !== null;
  if (!isObject && (isViaBridge || typeof message !== 'string')) {
    logger.error(`Can not send a message of type ${typeof message}`);
    return;
  }
  if (isViaBridge) {
    conference.sendEndpointMessage(to, message);
    return;
  }
  let text: string;
  // `JSON.stringify` throws on a cyclic object, for instance.
  try {
    text = isObject ? toJson(message) : (message as string);
  } catch (error) {
    logger.error('Can not send a message, stringify failed: ', error);
    return;
  }
  const elementName = isObject ? 'json-message' : 'body';
  // An empty `to` addresses the whole room.
  if (to) conference.sendPrivateTextMessage(to, text, elementName);
  else conference.sendTextMessage(text, elementName);
}

function toJson(message: object): string {
  // Writes into the caller's own object, where the key remains after sending. A value that is
  // already there is kept.
  if (!Object.hasOwn(message, VANTRO_MEET_MUC_TYPE)) {
    Object.assign(message, { [VANTRO_MEET_MUC_TYPE]: '' });
  }
  return JSON.stringify(message);
}
