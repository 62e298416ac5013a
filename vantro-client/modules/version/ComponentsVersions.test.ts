/*
 * Sends a version of one component from the focus and then another from an ordinary participant.
 * The first must stand; without the check of the sender the later one would replace it.
 */
import { createConference, receivePresence } from '../../testing/conference';
import { setLogLevel } from '../util/logger';

beforeAll(() => setLogLevel('error'));

test('only the focus knows what the service runs on', () => {
  const conference = createConference();
  for (const [from, version] of [
    ['focus', '1.2'],
    ['bbbbbbbb', '6.6'],
  ] as const) {
    const component = `<component name="bridge">${version}</component>`;
    receivePresence(conference, from, `<versions>${component}</versions>`);
  }
  expect(conference.componentsVersions.getComponentVersion('bridge')).toBe('1.2');
});
