import { childElement, childElements } from '../jingle/elements';

/**
 * Why a request failed. `condition` is the standard one (RFC 6120, section 8.3.3) when the other
 * side refused; "timeout" or "disconnected" when it never answered.
 */
export class XmppError extends Error {
  override name = 'XmppError';

  constructor(
    readonly condition: string,
    readonly text = '',
    /** The condition of our own that stands beside the standard one. */
    readonly detail?: string,
  ) {
    super(text ? `${condition}: ${text}` : condition);
  }

  static fromStanza(stanza: Element): XmppError {
    const error = childElement(stanza, 'error');
    const [condition, detail] = error
      ? childElements(error).filter(({ localName }) => localName !== 'text')
      : [];
    const text = error && childElement(error, 'text')?.textContent;
    return new XmppError(
      condition?.localName ?? 'undefined-condition',
      text ?? '',
      detail?.localName,
    );
  }
}
