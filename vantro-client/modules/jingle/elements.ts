/** The child elements, those of one name where it is given. */
export function childElements(parent: Element, name?: string): Element[] {
  return Array.from(parent.childNodes).filter(
    (node): node is Element =>
      node.nodeType === 1 && (!name || (node as Element).localName === name),
  );
}

export function childElement(parent: Element, name: string): Element | undefined {
  return childElements(parent, name)[0];
}
