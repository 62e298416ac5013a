import type { StartedModule } from '../src/shared/platform/hostPage';
import { button, element, note } from './dom';
import { guardCapture } from './guardCapture';
import { readLaunchParams } from './launch';
import { playHost } from './playHost';

/** Fills the page with the module, as a phone's screen. */
export async function openPhone(address: URLSearchParams) {
  let launchParams: object = {};
  let module: StartedModule | undefined;

  const show = (content: HTMLElement) => document.body.replaceChildren(content);

  const render = () => module?.render({ ...launchParams, language: host.state.language });

  function unmount() {
    module?.unmount();
    module = undefined;
  }

  const host = playHost(address.get('user') ?? '', address.get('language') || undefined, {
    start(started) {
      unmount();
      show(element('div', { id: 'root' }));
      module = started;
      render();
    },
    takeScriptAnew: evaluateModule,
    close(url) {
      // Later, as a real host: the module is still in the middle of its call.
      setTimeout(() => {
        unmount();
        show(closedNote(url));
      });
    },
  });
  window.host = host;
  guardCapture(host);
  window.frameElement?.dispatchEvent(new Event('host'));

  let { language } = host.state;
  host.onChange(state => {
    if (state.language === language) return;
    ({ language } = state);
    render();
  });
  document.addEventListener('visibilitychange', () =>
    host.change({ appState: document.hidden ? 'background' : 'active' }),
  );

  for (const change of ['online', 'offline']) {
    window.addEventListener(change, () => host.change({ isOnline: navigator.onLine }));
  }

  launchParams = await readLaunchParams(address);
  await evaluateModule();
}

async function evaluateModule() {
  const answer = await fetch('/module-scripts');
  if (!answer.ok) throw new Error(`The module's scripts aren't there: ${answer.status}`);
  for (const address of (await answer.json()) as string[]) {
    await new Promise((resolve, reject) => {
      const script = element('script', { src: address, onload: resolve });
      script.onerror = () => reject(new Error(`${address} can't be loaded`));
      document.head.append(script);
    });
  }
}

function closedNote(url: string | undefined) {
  const again = button('Start again', () => location.reload());
  if (!url) return note('Ready to close', again);
  const isWebPage = /^https?:/.test(url);
  const address = isWebPage ? element('a', { href: url, target: '_blank' }, url) : url;
  return note('Ready to close', element('p', {}, 'The host opens ', address), again);
}
