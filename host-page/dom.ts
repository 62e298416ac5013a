/**
 * Small helpers that build DOM nodes without a framework, with `element` under the others. It sets
 * properties and not attributes, hence `className`, and strings among the children become text,
 * not markup.
 */
type Child = Node | string;

/** `element('a', { href: '/' }, 'Home')` */
export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  properties: Partial<HTMLElementTagNameMap[Tag]> = {},
  ...children: Child[]
): HTMLElementTagNameMap[Tag] {
  const made = Object.assign(document.createElement(tag), properties);
  made.append(...children);
  return made;
}

/**
 * A button submits the form around it unless its type says otherwise.
 */
export const button = (text: string, onclick: () => void) =>
  element('button', { type: 'button', onclick }, text);

export const options = (choices: Record<string, string>) =>
  Object.entries(choices).map(([value, text]) => element('option', { value }, text));

export const note = (title: string, ...content: Node[]) =>
  element('main', { className: 'note' }, element('h1', {}, title), ...content);
