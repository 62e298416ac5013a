/*
 * Holds what the signalling code shares: namespaces, a short way to build elements, replies,
 * errors with their XML form, and the parsing of addresses. Code that handles a stanza builds its
 * answer with `xml` and `replyTo`, or throws a `StanzaError`, whose `toElement` gives the content
 * of an error reply.
 */
import { Element, type Node } from 'ltx';

export const NS = {
  client: 'jabber:client',
  framing: 'urn:ietf:params:xml:ns:xmpp-framing',
  streams: 'http://etherx.jabber.org/streams',
  streamErrors: 'urn:ietf:params:xml:ns:xmpp-streams',
  sasl: 'urn:ietf:params:xml:ns:xmpp-sasl',
  bind: 'urn:ietf:params:xml:ns:xmpp-bind',
  streamManagement: 'urn:xmpp:sm:3',
  stanzaErrors: 'urn:ietf:params:xml:ns:xmpp-stanzas',
  ping: 'urn:xmpp:ping',
  discoInfo: 'http://jabber.org/protocol/disco#info',
  discoItems: 'http://jabber.org/protocol/disco#items',
  dataForms: 'jabber:x:data',
  muc: 'http://jabber.org/protocol/muc',
  mucUser: 'http://jabber.org/protocol/muc#user',
  mucAdmin: 'http://jabber.org/protocol/muc#admin',
  nick: 'http://jabber.org/protocol/nick',
} as const;

export function xml(
  name: string,
  attributes: Record<string, string | number | undefined> = {},
  ...children: (Node | undefined)[]
): Element {
  const element = new Element(name, attributes);
  // Undefined children are left out, so callers can write an optional element as a condition in
  // place.
  element.append(...children.filter(child => child !== undefined));
  return element;
}

/** The conditions of RFC 6120, section 8.3.3, with the type that each goes with. */
const ERROR_TYPES = {
  'bad-request': 'modify',
  conflict: 'cancel',
  forbidden: 'auth',
  'internal-server-error': 'cancel',
  'item-not-found': 'cancel',
  'not-acceptable': 'modify',
  'not-allowed': 'cancel',
  'not-authorized': 'auth',
  'registration-required': 'auth',
  'service-unavailable': 'cancel',
} as const;
export type ErrorCondition = keyof typeof ERROR_TYPES;

/** Thrown while a stanza is handled, it becomes the answer. */
export class StanzaError extends Error {
  constructor(
    readonly condition: ErrorCondition,
    text = '',
    /** A condition of our own beside the standard one. */
    readonly detail?: Element,
  ) {
    super(text);
  }

  toElement(): Element {
    // The standard condition comes first and the own detail last; `conditionOf` in the test client
    // relies on this order.
    return xml(
      'error',
      { type: ERROR_TYPES[this.condition] },
      xml(this.condition, { xmlns: NS.stanzaErrors }),
      this.message ? xml('text', { xmlns: NS.stanzaErrors }, this.message) : undefined,
      this.detail,
    );
  }
}

export function replyTo(
  stanza: Element,
  type: 'result' | 'error',
  ...children: Element[]
): Element {
  // Sender and receiver change places, while the id stays, so that the asker can match the answer
  // to his request.
  const { id, from, to } = stanza.attrs;
  return xml(stanza.name, { type, id, from: to, to: from }, ...children);
}

/** For the journal: what each element says, by name. */
export const summarise = (elements: Element[]) =>
  Object.fromEntries(elements.map(element => [element.name, element.getText() || element.attrs]));

export interface Address {
  node: string;
  domain: string;
  resource: string;
}

/**
 * Splits `room@host/a/b` into room, host and `a/b`: the resource begins at the first slash and may
 * hold anything after it. Nothing is thrown; what doesn't fit, such as `a@b@c`, gives three empty
 * parts, so callers have to check the parts they need.
 */
export function parseJid(jid: string | undefined): Address {
  const [, node = '', domain = '', resource = ''] =
    /^(?:([^@/]*)@)?([^@/]*)(?:\/(.*))?$/s.exec(jid ?? '') ?? [];
  return { node, domain, resource };
}
