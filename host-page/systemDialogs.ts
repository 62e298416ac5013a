import type { HostPage } from '../src/shared/platform/hostPage';
import type { PlatformPermission, SystemAlert } from '../src/shared/platform/types';
import { hostControls, permissionControls } from './controls';
import { element } from './dom';

/*
 * What the phone's system draws above the app. Every button closes its dialog.
 */

export function showAlert({ title, message, buttons }: SystemAlert) {
  const dialog = open(
    title,
    [element('p', {}, message)],
    buttons.map(({ text, isPreferred, onPress }) =>
      element('button', { className: isPreferred ? 'main' : '', onclick: onPress ?? null }, text),
    ),
  );
  dialog.setAttribute('closedby', 'any');
}

export function askForPermission(permission: PlatformPermission): Promise<boolean> {
  const dialog = open(
    permission === 'camera'
      ? 'Allow Meldo to take pictures and record video?'
      : 'Allow Meldo to record audio?',
    [],
    [
      element('button', {}, 'Don’t allow'),
      element('button', { className: 'main', value: 'allowed' }, 'Allow'),
    ],
  );
  return new Promise(resolve =>
    dialog.addEventListener('close', () => resolve(dialog.returnValue === 'allowed')),
  );
}

/** The app's own page there. The app is in the background as long as it is open. */
export function openSettings(host: HostPage) {
  host.change({ appState: 'background' });
  const controls = hostControls(host);
  const dialog = open('App settings', permissionControls(controls), [
    element('button', { className: 'main' }, 'Back to the app'),
  ]);
  dialog.addEventListener('close', () => {
    controls.stopFollowing();
    host.change({ appState: 'active' });
  });
}

function open(title: string, content: Node[], buttons: HTMLButtonElement[]): HTMLDialogElement {
  const dialog = element(
    'dialog',
    {},
    element(
      'form',
      { method: 'dialog' },
      element('h1', {}, title),
      ...content,
      element('div', { className: 'buttons' }, ...buttons),
    ),
  );
  dialog.ariaLabel = title;
  dialog.addEventListener('close', () => dialog.remove());
  document.body.append(dialog);
  dialog.showModal();
  return dialog;
}
