/*
 * Checks that an announced video type outranks the guess from the name's ending, and that
 * forgetting the announcements brings the guess back.
 */
import { forgetVideoTypes, parseSourceName, rememberVideoTypes } from './sourceStatistics';

test('a shared screen is told from a camera, by its name only where nothing else is known', () => {
  const types = () =>
    ['a-1-v0', 'a-1-v1'].map(name => {
      const { participantId, sourceType } = parseSourceName(name);
      expect(participantId).toBe('a-1');
      return sourceType;
    });
  expect(types()).toEqual(['camera', 'screenshare']);
  // An announced source without a video type counts as a camera, so `a-1-v1` changes sides too.
  rememberVideoTypes([
    ['a-1-v0', { videoType: 'desktop' }],
    ['a-1-v1', {}],
  ]);
  expect(types()).toEqual(['screenshare', 'camera']);
  forgetVideoTypes();
  expect(types()).toEqual(['camera', 'screenshare']);
});
