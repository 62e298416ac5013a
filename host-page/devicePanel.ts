/*
 * Builds the panel beside the phone: sections of controls for the host's state and a list of the
 * calls made to the host. The controls come from `hostControls` and keep themselves up to date;
 * the list of calls is redrawn here by the same `follow`. Turning the phone is left to the caller,
 * since it changes the frame and not the state.
 */
import type { HostCall, HostPage } from '../src/shared/platform/hostPage';
import { hostControls, permissionControls } from './controls';
import { button, element } from './dom';
import { languages } from './languages';

export function devicePanel(host: HostPage, turn: () => void): HTMLElement[] {
  const controls = hostControls(host);
  const { follow, choice, slider, toggle, fails } = controls;

  const calls = element('ol', { className: 'calls' });
  // How many of the host's calls are already drawn. With 3 drawn and 5 on record, only the last
  // two are added, which relies on `host.calls` growing at its end and never being shortened.
  let shownCalls = 0;
  follow(() => {
    for (const call of host.calls.slice(shownCalls)) calls.prepend(callLine(call));
    shownCalls = host.calls.length;
    // Newest calls are on top, so the oldest lines go first. This limits the panel only; the
    // host's own record stays whole.
    while (calls.childElementCount > 100) calls.lastElementChild?.remove();
  });

  // The keys of a `choice` are the values written to the state. Number-like keys are listed in
  // ascending order however they are written, so the brightness modes appear as 'Not told', 'By
  // the light', 'By hand'.
  return [
    section(
      'App',
      [],
      choice('appState', 'State', {
        active: 'Active',
        inactive: 'Inactive',
        background: 'Background',
      }),
      choice('language', 'Language', languages),
      element(
        'div',
        { className: 'buttons' },
        button('Turn the phone', turn),
        button('Take the script anew', () => void host.takeScriptAnew()),
      ),
    ),
    section('Permissions', [], ...permissionControls(controls)),
    section(
      'Network',
      [],
      toggle('isOnline', 'Online'),
      choice('networkType', 'Kind', {
        wifi: 'Wi-Fi',
        cellular: 'Cellular',
        ethernet: 'Cable',
        other: 'Another',
      }),
      toggle('isMetered', 'Metered'),
    ),
    section(
      'Script update',
      [fails('scriptUpdate')],
      choice('scriptUpdate', 'Next check', {
        none: 'Finds none',
        offered: 'Installs one',
        refused: 'Finds one, but refuses it',
      }),
    ),
    section(
      'Battery',
      [fails('battery')],
      slider('batteryLevel', 'Level', '%', 100, 100),
      choice('batteryState', 'State', {
        unplugged: 'Unplugged',
        charging: 'Charging',
        full: 'Full',
        notCharging: 'Plugged in, not charging',
      }),
      toggle('lowPowerMode', 'Saves power'),
    ),
    section(
      'Brightness',
      [fails('brightness')],
      slider('brightness', 'Level', '%', 100, 100),
      choice('brightnessMode', 'Set', { 1: 'By the light', 2: 'By hand', 0: 'Not told' }),
    ),
    section('Screen', [fails('screen')], toggle('screenOn', 'On')),
    section(
      'Heat',
      [fails('thermalState')],
      choice('thermalState', 'State', {
        nominal: 'Nominal',
        fair: 'Fair',
        serious: 'Serious',
        critical: 'Critical',
      }),
    ),
    section('Memory', [fails('memory')], slider('usedMemory', 'In use', 'MB', 1e-6, 2000)),
    section('Calls to the host', [], calls),
  ];
}

/**
 * `aside` stands next to the title and holds the 'fails' box of a reading; sections without one
 * pass an empty list.
 */
const section = (title: string, aside: Node[], ...content: Node[]) =>
  element(
    'section',
    {},
    element('div', { className: 'title' }, element('h2', {}, title), ...aside),
    ...content,
  );

function callLine({ name, arguments: args, at }: HostCall) {
  // JSON has no functions, so they are shown by a sign: a call with 'a' and a callback reads
  // `name("a", ƒ)`. An undefined argument leaves its place empty.
  const shown = args.map(value => (typeof value === 'function' ? 'ƒ' : JSON.stringify(value)));
  const time = new Date(at).toLocaleTimeString('en-GB');
  return element('li', {}, element('time', {}, time), `${name}(${shown.join(', ')})`);
}
