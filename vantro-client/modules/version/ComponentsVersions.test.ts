import { toStanza } from 'strophe.js';
import { createConference, occupant } from '../../testing/conference';
import { setLogLevel } from '../util/logger';

beforeAll(() => setLogLevel('error'));

test('only the focus knows what the service runs on', () => {
  const conference = createConference();
  for (const [from, version] of [
    ['focus', '1.2'],
    ['bbbbbbbb', '6.6'],
  ] as const) {
    conference.room!.handlePresence(
      toStanza(
        `<presence xmlns="jabber:client" from="${occupant(from)}">
           <versions><component name="bridge">${version}</component></versions>
         </presence>`,
      ),
    );
  }
  expect(conference.componentsVersions.getComponentVersion('bridge')).toBe('1.2');
});
