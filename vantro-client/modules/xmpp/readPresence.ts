import { CONFERENCING_NS } from '../../../contract/signalling';

/** An element of somebody's presence as plain data. */
export interface PresenceNode {
  tagName: string;
  value: string;
  attributes: Record<string, string>;
  children: PresenceNode[];
}

/** Every presence of every participant comes through here, so it goes over the DOM only once. */
export function readPresence(element: Element): PresenceNode[] {
  const nodes: PresenceNode[] = [];
  for (let child = element.firstChild; child; child = child.nextSibling) {
    if (child.nodeType === 1) nodes.push(readNode(child as Element));
  }
  return nodes;
}

function readNode(element: Element): PresenceNode {
  const attributes: Record<string, string> = {};
  for (let i = 0; i < element.attributes.length; i++) {
    const { name, value } = element.attributes[i]!;
    attributes[name] = value;
  }
  const node: PresenceNode = { tagName: element.nodeName, value: '', attributes, children: [] };
  for (let child = element.firstChild; child; child = child.nextSibling) {
    if (child.nodeType === 1) node.children.push(readNode(child as Element));
    else node.value += child.nodeValue ?? '';
  }
  return node;
}

const MUC_USER_NS = 'http://jabber.org/protocol/muc#user';

/** What the room says about an occupant (XEP-0045). */
export interface OccupantInfo {
  role: string;
  /** The JID of the occupant's own connection, where the room tells it. */
  connectionJid?: string;
  /** https://xmpp.org/extensions/xep-0045.html#registrar-statuscodes */
  statusCodes: string[];
  reason?: string;
  /** The endpoint id of whoever did it. */
  actorId?: string;
  destroyed?: { reason: string };
}

export function readOccupantInfo(presence: PresenceNode[]): OccupantInfo {
  const info: OccupantInfo = { role: 'none', statusCodes: [] };
  const x = presence.find(
    ({ tagName, attributes }) => tagName === 'x' && attributes.xmlns === MUC_USER_NS,
  );
  for (const { tagName, attributes, children } of x?.children ?? []) {
    if (tagName === 'status') {
      info.statusCodes.push(attributes.code ?? '');
    } else if (tagName === 'item') {
      info.role = attributes.role ?? 'none';
      info.connectionJid = attributes.jid;
      info.reason = textOf(children, 'reason');
      info.actorId = children.find(child => child.tagName === 'actor')?.attributes.nick;
    } else if (tagName === 'destroy') {
      info.destroyed = { reason: textOf(children, 'reason') ?? '' };
    }
  }
  return info;
}

/** What the service itself says: participants can use its words, but not its namespace. */
export function findServiceNode(
  presence: PresenceNode[],
  tagName: string,
): PresenceNode | undefined {
  return presence.find(
    node => node.tagName === tagName && node.attributes.xmlns === CONFERENCING_NS,
  );
}

export function textOf(nodes: PresenceNode[], tagName: string): string | undefined {
  return nodes.find(node => node.tagName === tagName)?.value;
}
