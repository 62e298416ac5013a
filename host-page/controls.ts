/*
 * Ties form controls to the host's state in both directions. What the user sets goes to
 * `host.change`, and each control draws itself from the state through `follow`, so it also shows
 * changes made elsewhere, such as by a test.
 */
import type { HostPage, HostState, Reading } from '../src/shared/platform/hostPage';
import { element, options } from './dom';

/**
 * The fields of the state whose type fits `Value`: `toggle` accepts `isOnline`, but not
 * `batteryLevel`. A field that doesn't fit becomes `never`, which drops out of the union.
 */
type KeyOf<Value> = {
  [Key in keyof HostState]: HostState[Key] extends Value ? Key : never;
}[keyof HostState];

/** Every control shows and changes one field of `host.state`. */
export function hostControls(host: HostPage) {
  const listening: (() => void)[] = [];
  const follow = (update: (state: Readonly<HostState>) => void) => {
    // Fills the control from the present state without waiting for a change.
    update(host.state);
    listening.push(host.onChange(update));
  };

  return {
    follow,
    /** For controls that are taken away while the phone goes on. */
    stopFollowing: () => listening.forEach(stop => stop()),

    choice(
      key: KeyOf<string | number | undefined>,
      label: string,
      choices: Record<string, string>,
    ) {
      const select = element('select', {}, ...options(choices));
      select.onchange = () => {
        // A select gives only strings, so the field's present value decides the type. Where it
        // holds 1, picking '2' writes the number 2; in a text field, the empty choice writes
        // undefined.
        const isNumber = typeof host.state[key] === 'number';
        host.change({ [key]: isNumber ? Number(select.value) : select.value || undefined });
      };
      follow(state => (select.value = String(state[key] ?? '')));
      return row(label, select);
    },

    // `scale` leads from the state's unit to the shown one, and `max` is in the shown one. A
    // battery level of 0.42 times 100 stands at 42, and dragging to 80 writes 0.8.
    slider(key: KeyOf<number>, label: string, unit: string, scale: number, max: number) {
      const input = element('input', { type: 'range', max: String(max) });
      const output = element('output');
      input.oninput = () => host.change({ [key]: input.valueAsNumber / scale });
      follow(state => {
        input.value = String(Math.round(state[key] * scale));
        // Reads the value back from the input, which keeps it within its range: above `max`, the
        // text says `max` too.
        output.value = `${input.value} ${unit}`;
      });
      return row(label, input, output);
    },

    toggle(key: KeyOf<boolean>, label: string) {
      const input = element('input', { type: 'checkbox' });
      input.onchange = () => host.change({ [key]: input.checked });
      follow(state => (input.checked = state[key]));
      return row(label, input);
    },

    fails(reading: Reading) {
      const input = element('input', { type: 'checkbox' });
      input.onchange = () => {
        // Taken out first and added again only when checked, so a reading is never listed twice.
        const others = host.state.failing.filter(failing => failing !== reading);
        host.change({ failing: input.checked ? [...others, reading] : others });
      };
      follow(({ failing }) => (input.checked = failing.includes(reading)));
      return element('label', { className: 'fails' }, input, 'fails');
    },
  };
}

/** What the app may use, on the panel and in the phone's settings. */
export function permissionControls({ choice }: ReturnType<typeof hostControls>): HTMLElement[] {
  const answers = {
    ask: 'Asks each time',
    granted: 'Allowed',
    denied: 'Refused',
    blocked: 'Refused for good',
  };
  return [
    choice('microphonePermission', 'Microphone', answers),
    choice('cameraPermission', 'Camera', answers),
  ];
}

const row = (label: string, ...controls: Node[]) =>
  element('label', { className: 'row' }, element('span', {}, label), ...controls);
