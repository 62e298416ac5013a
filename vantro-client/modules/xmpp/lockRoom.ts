import { $iq } from 'strophe.js';
import type { ChatRoom } from './ChatRoom';
import { xmlText } from './LocalPresence';

const MUC_OWNER_NS = 'http://jabber.org/protocol/muc#owner';
const ROOM_CONFIG = 'http://jabber.org/protocol/muc#roomconfig';
const PASSWORD_FIELD = 'muc#roomconfig_roomsecret';

/**
 * Sets the room's password by its configuration form (XEP-0045, section 10.2); an empty one removes
 * it. Gives false where the room knows no passwords.
 */
export async function lockRoom({ xmpp, roomjid }: ChatRoom, password: string): Promise<boolean> {
  const form = await xmpp.sendIq(
    $iq({ type: 'get', to: roomjid }).c('query', { xmlns: MUC_OWNER_NS }),
  );
  const fields = Array.from(form.getElementsByTagName('field'));
  if (!fields.some(field => field.getAttribute('var') === PASSWORD_FIELD)) return false;

  const answer = $iq({ type: 'set', to: roomjid })
    .c('query', { xmlns: MUC_OWNER_NS })
    .c('x', { xmlns: 'jabber:x:data', type: 'submit' });
  for (const [name, value] of [
    ['FORM_TYPE', ROOM_CONFIG],
    [PASSWORD_FIELD, password],
  ] as const) {
    answer.c('field', { var: name }).c('value').t(xmlText(value)).up().up();
  }
  await xmpp.sendIq(answer);
  return true;
}
