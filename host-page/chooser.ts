/*
 * Builds the start page from the directory of people and rooms. No code handles the submit: the
 * form has no action or method, so the browser opens the same address with the fields as its
 * query, such as `?user=anna&room=daily&pinCode=`. The fields' names are thus the names of the
 * launch parameters, and a text field left empty arrives as an empty string.
 */
import { element, options } from './dom';
import { languages } from './languages';
import { fetchDirectory } from './launch';

/** Lists whom the module can be started for, and where. The form's fields are the address. */
export async function openChooser() {
  const { people, rooms } = await fetchDirectory();
  // Replaced only once the directory is there; if fetching fails, the page stays as it was.
  document.body.replaceChildren(
    element(
      'form',
      { className: 'chooser' },
      element('h1', {}, 'Start a meeting'),
      element(
        'div',
        { className: 'columns' },
        radios(
          'Person',
          'user',
          people.map(({ name, displayName }) => [name, displayName]),
        ),
        radios(
          'Room',
          'room',
          rooms.map(({ roomName, title }) => [roomName, title]),
        ),
      ),
      element(
        'fieldset',
        {},
        element('legend', {}, 'Optional'),
        field('Language', element('select', { name: 'language' }, ...options(languages))),
        field('PIN', element('input', { name: 'pinCode', autocomplete: 'off' })),
        field('Join intent', element('input', { name: 'joinIntent', autocomplete: 'off' })),
      ),
      element(
        'div',
        { className: 'buttons' },
        element('button', { className: 'main' }, 'Start'),
        element('button', { formTarget: '_blank' }, 'Start in a new tab'),
      ),
    ),
  );
}

/**
 * The shared `name` lets one choice exclude the others. The first is checked from the start, so
 * the address gets a value unless the list is empty.
 */
const radios = (title: string, name: string, choices: [value: string, text: string][]) =>
  element(
    'fieldset',
    {},
    element('legend', {}, title),
    ...choices.map(([value, text], index) =>
      element(
        'label',
        { className: 'choice' },
        element('input', { type: 'radio', name, value, checked: index === 0 }),
        text,
        element('code', {}, value),
      ),
    ),
  );

const field = (label: string, control: HTMLElement) =>
  element('label', { className: 'row' }, element('span', {}, label), control);
