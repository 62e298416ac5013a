import type { Builder } from '../jingle/namespaces';

export interface PresenceContent {
  value?: unknown;
  attributes?: Record<string, unknown>;
  children?: (PresenceContent & { tagName: string })[];
}

export interface LocalPresenceNode extends PresenceContent {
  tagName: string;
}

/** What we say of ourselves in a room. A presence replaces the one before, so it holds everything. */
export class LocalPresence {
  readonly nodes: LocalPresenceNode[] = [];
  /** By tag name, as the others have it: callers may change the objects that they gave. */
  private readonly known = new Map<string, string>();

  get(tagName: string): LocalPresenceNode | undefined {
    return this.nodes.find(node => node.tagName === tagName);
  }

  /** Tells whether the others will see a difference. */
  set(tagName: string, { value, attributes, children }: PresenceContent): boolean {
    const node: LocalPresenceNode = { tagName, value, attributes, children };
    const index = this.nodes.findIndex(other => other.tagName === tagName);
    if (index < 0) this.nodes.push(node);
    else this.nodes[index] = node;

    const text = JSON.stringify(node);
    if (this.known.get(tagName) === text) return false;
    this.known.set(tagName, text);
    return true;
  }

  remove(tagName: string): void {
    const index = this.nodes.findIndex(node => node.tagName === tagName);
    if (index >= 0) this.nodes.splice(index, 1);
    this.known.delete(tagName);
  }

  writeTo(presence: Builder): void {
    for (const node of this.nodes) write(presence, node);
  }
}

function write(
  parent: Builder,
  { tagName, value, attributes = {}, children = [] }: LocalPresenceNode,
) {
  parent.c(
    tagName,
    Object.fromEntries(Object.entries(attributes).map(([name, text]) => [name, xmlText(text)])),
  );
  for (const child of children) write(parent, child);
  if (value != null) parent.t(xmlText(value));
  parent.up();
}

/**
 * XML has no way to write most control characters and halves of surrogate pairs, and a service ends
 * the whole stream over one of them (https://www.w3.org/TR/xml/#charsets).
 */
export function xmlText(value: unknown): string {
  return String(value).replace(
    /[\0-\x08\x0b\x0c\x0e-\x1f\ufffe\uffff]|[\ud800-\udbff](?![\udc00-\udfff])|(?<![\ud800-\udbff])[\udc00-\udfff]/g,
    '',
  );
}
