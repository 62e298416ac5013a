/*
 * Turns a stream of parsed presences into events about who came, changed or left. Each presence is
 * read into a fresh record, which replaces the one stored under the same endpoint id. A first
 * record is told as a join, a later one as one event per field that differs, and properties go
 * through a separate callback. Events leave through the emitter of the room, so this class has no
 * listeners of its own beyond that callback.
 */
import { OCCUPANT, REPLACED, REPLACES } from '../../../contract/signalling';
import { XMPPEvents } from '../../events';
import { getLogger } from '../util/logger';
import type { ChatRoom } from './ChatRoom';
import { domainOf } from './jid';
import type { OccupantInfo, PresenceNode } from './readPresence';
import { findServiceNode, textOf } from './readPresence';

const logger = getLogger('modules/xmpp/ChatRoom');

/** Of the presence elements in which participants tell their properties. */
export const PROPERTY_PREFIX = 'vantro_participant_';

interface Member {
  presence: PresenceNode[];
  nick?: string;
  role: string;
  botType?: string;
  isSilent: boolean;
  features?: Set<string>;
  /** What the participant says of himself, by name. */
  properties: Map<string, string>;
}

/**
 * An undefined value means that the newest presence no longer holds the property.
 */
export type PropertyListener = (
  endpointId: string,
  name: string,
  value: string | undefined,
) => void;

/** The other participants of a room, each as his last presence showed him. */
export class RoomMembers {
  onPropertyChanged?: PropertyListener;
  private readonly members = new Map<string, Member>();

  constructor(
    private readonly room: ChatRoom,
    private readonly hiddenDomain?: string,
  ) {}

  get(endpointId: string): Readonly<Member> | undefined {
    return this.members.get(endpointId);
  }

  isHidden({ connectionJid }: OccupantInfo): boolean {
    return !!this.hiddenDomain && domainOf(connectionJid ?? '') === this.hiddenDomain;
  }

  /**
   * Sends no leave events, and whoever shows up next counts as a newcomer.
   */
  clear(): void {
    this.members.clear();
  }

  update(jid: string, endpointId: string, presence: PresenceNode[], info: OccupantInfo): void {
    const before = this.members.get(endpointId);
    const now = describe(presence, info);
    // Stored before anything is reported, so a listener that calls `get` already finds the new
    // record.
    this.members.set(endpointId, now);
    if (before) this.reportChanges(jid, before, now);
    else this.reportJoin(jid, now, info);
    this.reportProperties(endpointId, before?.properties, now.properties);
  }

  remove(jid: string, endpointId: string, presence: PresenceNode[], info: OccupantInfo): void {
    // A second departure, or that of somebody who was not in the map, has nothing to report.
    if (!this.members.delete(endpointId)) return;
    const { eventEmitter } = this.room;
    // XEP-0045 gives code 307 to a kick. KICKED goes out first, and the ordinary leave event
    // follows it.
    if (info.statusCodes.includes('307')) {
      const isReplaced = !!findServiceNode(presence, REPLACED);
      const { actorId, reason } = info;
      eventEmitter.emit(XMPPEvents.KICKED, false, actorId, endpointId, reason, isReplaced);
    }
    const reason = info.reason ?? textOf(presence, 'status');
    eventEmitter.emit(XMPPEvents.MUC_MEMBER_LEFT, jid, reason);
  }

  private reportJoin(jid: string, member: Member, info: OccupantInfo): void {
    const { presence, nick, role, botType } = member;
    this.room.eventEmitter.emit(
      XMPPEvents.MUC_MEMBER_JOINED,
      jid,
      nick,
      role,
      this.isHidden(info),
      textOf(presence, 'statistics-id'),
      textOf(presence, 'status'),
      readIdentity(presence),
      botType,
      info.connectionJid,
      member.features,
      !!findServiceNode(presence, REPLACES),
    );
    // The join event doesn't carry this flag, so a silent newcomer needs a second event.
    if (member.isSilent) this.room.eventEmitter.emit(XMPPEvents.SILENT_STATUS_CHANGED, jid, true);
  }

  private reportChanges(jid: string, before: Member, now: Member): void {
    const { eventEmitter } = this.room;
    if (now.nick !== before.nick) {
      eventEmitter.emit(XMPPEvents.DISPLAY_NAME_CHANGED, jid, now.nick);
    }
    if (now.role !== before.role) eventEmitter.emit(XMPPEvents.MUC_ROLE_CHANGED, jid, now.role);
    if (now.botType !== before.botType) {
      eventEmitter.emit(XMPPEvents.MUC_MEMBER_BOT_TYPE_CHANGED, jid, now.botType);
    }
    // Compared as text in the order received: `a,b` against `b,a` counts as a change, while a
    // missing element and an empty one count as equal.
    if ([...(now.features ?? [])].join() !== [...(before.features ?? [])].join()) {
      eventEmitter.emit(XMPPEvents.PARTICIPANT_FEATURES_CHANGED, jid, now.features);
    }
    if (now.isSilent !== before.isSilent) {
      eventEmitter.emit(XMPPEvents.SILENT_STATUS_CHANGED, jid, now.isSilent);
    }
  }

  private reportProperties(
    endpointId: string,
    before: ReadonlyMap<string, string> = new Map(),
    now: ReadonlyMap<string, string>,
  ): void {
    for (const [name, value] of now) {
      if (before.get(name) !== value) this.onPropertyChanged?.(endpointId, name, value);
    }
    // The loop above can't meet names that are gone. With hand=1 and mood=x before and hand=2 now,
    // it tells hand as 2, and this one tells mood as undefined.
    for (const name of before.keys()) {
      if (!now.has(name)) this.onPropertyChanged?.(endpointId, name, undefined);
    }
  }
}

/**
 * Starts from scratch, so what a presence leaves out falls back: silent to false, nick and
 * features to undefined.
 */
function describe(presence: PresenceNode[], { role }: OccupantInfo): Member {
  const botType = findServiceNode(presence, OCCUPANT)?.attributes.bot || undefined;
  const member: Member = { presence, role, botType, isSilent: false, properties: new Map() };
  for (const { tagName, value, children } of presence) {
    if (tagName === 'nick') member.nick = value;
    else if (tagName === 'silent') member.isSilent = value === 'true';
    else if (tagName === 'features') {
      member.features = new Set(children.map(feature => feature.attributes.var ?? ''));
    } else if (tagName.startsWith(PROPERTY_PREFIX)) {
      member.properties.set(tagName.slice(PROPERTY_PREFIX.length), value);
    }
  }
  return member;
}

/**
 * No text gives undefined quietly; broken JSON and bare values such as `5` or `null` do so with a
 * warning. An array passes as an object.
 */
function readIdentity(presence: PresenceNode[]): Record<string, unknown> | undefined {
  const json = findServiceNode(presence, OCCUPANT)?.value;
  if (!json) return undefined;
  try {
    const identity: unknown = JSON.parse(json);
    if (identity && typeof identity === 'object') return identity as Record<string, unknown>;
  } catch {
    // Told below.
  }
  logger.warn('An identity makes no sense');
  return undefined;
}
