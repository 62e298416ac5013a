import type { HostCall, HostPage, HostState, Reading } from '../src/shared/platform/hostPage';
import { element, options } from './dom';
import { languages } from './languages';

type KeyOf<Value> = {
  [Key in keyof HostState]: HostState[Key] extends Value ? Key : never;
}[keyof HostState];

/** Every control shows and changes one field of `host.state`. */
export function devicePanel(host: HostPage, turn: () => void): HTMLElement[] {
  const follow = (update: (state: Readonly<HostState>) => void) => {
    update(host.state);
    host.onChange(update);
  };

  function choice(
    key: KeyOf<string | number | undefined>,
    label: string,
    choices: Record<string, string>,
  ) {
    const select = element('select', {}, ...options(choices));
    select.onchange = () => {
      const isNumber = typeof host.state[key] === 'number';
      host.change({ [key]: isNumber ? Number(select.value) : select.value || undefined });
    };
    follow(state => (select.value = String(state[key] ?? '')));
    return row(label, select);
  }

  function slider(key: KeyOf<number>, label: string, unit: string, scale: number, max: number) {
    const input = element('input', { type: 'range', max: String(max) });
    const output = element('output');
    input.oninput = () => host.change({ [key]: input.valueAsNumber / scale });
    follow(state => {
      input.value = String(Math.round(state[key] * scale));
      output.value = `${input.value} ${unit}`;
    });
    return row(label, input, output);
  }

  function toggle(key: KeyOf<boolean>, label: string) {
    const input = element('input', { type: 'checkbox' });
    input.onchange = () => host.change({ [key]: input.checked });
    follow(state => (input.checked = state[key]));
    return row(label, input);
  }

  function fails(reading: Reading) {
    const input = element('input', { type: 'checkbox' });
    input.onchange = () => {
      const others = host.state.failing.filter(failing => failing !== reading);
      host.change({ failing: input.checked ? [...others, reading] : others });
    };
    follow(({ failing }) => (input.checked = failing.includes(reading)));
    return element('label', { className: 'fails' }, input, 'fails');
  }

  const calls = element('ol', { className: 'calls' });
  let shownCalls = 0;
  follow(() => {
    for (const call of host.calls.slice(shownCalls)) calls.prepend(callLine(call));
    shownCalls = host.calls.length;
    while (calls.childElementCount > 100) calls.lastElementChild?.remove();
  });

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

const section = (title: string, aside: Node[], ...content: Node[]) =>
  element(
    'section',
    {},
    element('div', { className: 'title' }, element('h2', {}, title), ...aside),
    ...content,
  );

const row = (label: string, ...controls: Node[]) =>
  element('label', { className: 'row' }, element('span', {}, label), ...controls);

const button = (text: string, onclick: () => void) =>
  element('button', { type: 'button', onclick }, text);

function callLine({ name, arguments: args, at }: HostCall) {
  const shown = args.map(value => (typeof value === 'function' ? 'ƒ' : JSON.stringify(value)));
  const time = new Date(at).toLocaleTimeString('en-GB');
  return element('li', {}, element('time', {}, time), `${name}(${shown.join(', ')})`);
}
