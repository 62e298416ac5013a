/*
 * Lays out the phone and its panel. The phone is an iframe with this same page, told by
 * `frame=full` to show the module, so the user and room in the address reach it as well. When a
 * `host` event arrives on the iframe element, the host inside becomes `window.host` here too, and
 * the panel is filled with its controls.
 */
import { devicePanel } from './devicePanel';
import { button, element } from './dom';

/** The phone in a frame of its own, so that the module sees a phone's window, and its panel. */
export function openDesk(address: URLSearchParams) {
  const inside = new URLSearchParams(address);
  inside.set('frame', 'full');
  const phone = element('iframe', {
    className: 'phone',
    title: 'Phone',
    src: `?${inside}`,
    allow: 'camera; microphone; display-capture; autoplay; fullscreen; clipboard-write',
  });
  const panel = element('aside', { id: 'panel', hidden: matchMedia('(width < 760px)').matches });
  // Listened for before the iframe enters the document, where its loading begins. Another event
  // replaces the whole panel, so its controls belong to the newest host.
  phone.addEventListener('host', () => {
    window.host = (phone.contentWindow as Window).host;
    panel.replaceChildren(...devicePanel(window.host, () => phone.classList.toggle('sideways')));
  });

  const fold = button('Device', () => setOpen(panel.hidden));
  fold.setAttribute('aria-controls', panel.id);
  const setOpen = (open: boolean) => {
    panel.hidden = !open;
    fold.ariaExpanded = String(open);
  };
  setOpen(!panel.hidden);

  document.title = `${address.get('user')} – Meldo`;
  document.body.replaceChildren(
    element(
      'header',
      {},
      element('a', { href: '/' }, 'People and rooms'),
      element('h1', {}, [address.get('user'), address.get('room')].filter(Boolean).join(' in ')),
      fold,
    ),
    element('main', { className: 'desk' }, element('div', { className: 'stage' }, phone), panel),
  );
}
