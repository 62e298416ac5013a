/*
 * Answers discovery queries to the server and to a room, and carries out what a moderator asks of
 * a room. Answers are returned as the content of a reply, while refusals are thrown as
 * `StanzaError`.
 */
import type { Element } from 'ltx';
import {
  CONFERENCING_NS,
  END_CONFERENCE,
  FOCUS_NICKNAME,
  MEETING_ID_FIELD,
  MUC_DOMAIN,
  ROOM_METADATA,
  XMPP_DOMAIN,
} from '../../contract/signalling';
import type { Conference } from './Conference';
import type { Occupant } from './ConferenceRoom';
import { NS, StanzaError, xml } from './stanzas';

/** What the service itself is asked; the answer's content, where there is any. */
export function answerServerRequest(iq: Element): Element | undefined {
  // No content still means success; a request that isn't known throws instead.
  if (iq.getChild('ping', NS.ping)) return undefined;
  if (iq.getChild('query', NS.discoInfo)) {
    return describe({ category: 'server', type: 'im' }, [NS.discoItems, NS.ping]);
  }
  if (iq.getChild('query', NS.discoItems)) {
    const items = [MUC_DOMAIN, `${FOCUS_NICKNAME}.${XMPP_DOMAIN}`];
    return xml('query', { xmlns: NS.discoItems }, ...items.map(jid => xml('item', { jid })));
  }
  throw new StanzaError('service-unavailable');
}

export function describeRoom({ room, record }: Conference): Element {
  // Lobby and PIN are told independently, so a room can be both members-only and protected by a
  // password.
  const features = [
    NS.muc,
    CONFERENCING_NS,
    record.enableLobby ? 'muc_membersonly' : 'muc_open',
    record.securityType === 'pinCode' ? 'muc_passwordprotected' : 'muc_unsecured',
  ];
  const field = (name: string, value: string) =>
    xml('field', { var: name }, xml('value', {}, value));
  return describe(
    { category: 'conference', type: 'text' },
    features,
    xml(
      'x',
      { xmlns: NS.dataForms, type: 'result' },
      field('FORM_TYPE', `${NS.muc}#roominfo`),
      field(MEETING_ID_FIELD, room.meetingId),
    ),
  );
}

function describe(identity: Record<string, string>, features: string[], form?: Element): Element {
  // The discovery feature itself is added here, so callers leave it out of their lists.
  return xml(
    'query',
    { xmlns: NS.discoInfo },
    xml('identity', identity),
    ...[NS.discoInfo, ...features].map(feature => xml('feature', { var: feature })),
    form,
  );
}

/** What only a moderator may ask a room for. */
export function moderate(iq: Element, conference: Conference, moderator: Occupant) {
  const { room } = conference;
  const kick = iq.getChild('query', NS.mucAdmin)?.getChild('item');
  const metadata = iq.getChild(ROOM_METADATA, CONFERENCING_NS);
  const isEnd = !!iq.getChild(END_CONFERENCE, CONFERENCING_NS);
  // Of the admin items, only one that sets the role to none is known, which is a kick. This comes
  // before the check of the role, so even a participant hears `service-unavailable` for an unknown
  // request and `forbidden` only for a known one.
  if (kick?.attrs.role !== 'none' && !metadata && !isEnd) {
    throw new StanzaError('service-unavailable');
  }
  if (!moderator.isModerator) throw new StanzaError('forbidden', 'Only a moderator may do this');

  if (metadata) {
    // The text is parsed first, so malformed JSON throws before the room's metadata changes.
    room.setMetadata(metadata.attrs.key, parseJson(metadata.getText()));
  } else if (isEnd) {
    conference.end('ended', 'Ended by a moderator');
  } else if (kick) {
    const occupant = room.find(kick.attrs.nick);
    // The focus is found among the occupants like anybody else, but can't be kicked.
    if (occupant.nickname === FOCUS_NICKNAME) throw new StanzaError('not-allowed');
    conference.remove(occupant, kick.getChildText('reason') ?? '', moderator);
  }
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new StanzaError('bad-request', 'Not JSON');
  }
}
