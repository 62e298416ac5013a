import { openChooser } from './chooser';
import { openDesk } from './desk';
import { element, note } from './dom';
import { openPhone } from './phone';
import './style.css';

/*
 * The page that plays the host app:
 *   /                                  people and rooms to choose from
 *   /?user=anna&room=demo              the module on a phone, with the phone's panel beside it
 *   /?user=anna&room=demo&frame=full   the module alone; `window.host` does what the panel does
 */
const address = new URLSearchParams(location.search);

async function open() {
  if (!address.get('user')) await openChooser();
  else if (address.get('frame') === 'full') await openPhone(address);
  else openDesk(address);
}

open().catch(error =>
  document.body.replaceChildren(
    note('The meeting can’t be started', element('p', {}, String(error))),
  ),
);
