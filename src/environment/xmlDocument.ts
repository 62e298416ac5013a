import { DOMParser } from '@xmldom/xmldom';
import type { Document, Element } from '@xmldom/xmldom';

/**
 * An empty page of the XML parser, completed by what code written for browsers asks of one. It has
 * no `body`: by that the screens' libraries know a page that they can draw on.
 */
export function createDocument(): Document {
  const page = parse('<html><head></head><body></body></html>');
  addMissing(page, { addEventListener: { value: () => undefined }, cookie: { value: '' } });
  // All elements share this type.
  addMissing(Object.getPrototypeOf(page.documentElement), elementMembers);
  return page;
}

const elementMembers: PropertyDescriptorMap & ThisType<Element> = {
  /** Understands a bare tag name only, and begins with the element itself. */
  querySelector: {
    value(name: string) {
      return this.nodeName === name ? this : this.getElementsByTagName(name).item(0);
    },
  },
  remove: {
    value() {
      this.parentNode?.removeChild(this);
    },
  },
  innerHTML: {
    get() {
      return String(this.childNodes);
    },
    set(text: string) {
      this.textContent = '';
      const content = parse(`<div>${text}</div>`).documentElement;
      while (content?.firstChild) this.appendChild(content.firstChild);
    },
  },
};

function parse(text: string): Document {
  return new DOMParser().parseFromString(text, 'text/xml');
}

function addMissing(target: object, members: PropertyDescriptorMap): void {
  for (const [name, member] of Object.entries(members)) {
    if (name in target) continue;
    // Other libraries may wrap or overwrite them, as they do in a browser.
    const isWritable = 'value' in member && { writable: true };
    Object.defineProperty(target, name, { ...member, ...isWritable, configurable: true });
  }
}
