/*
 * Checks which videos a client gets for its wishes, sent through `readConstraints` and then
 * `selectVideos`, and how a forwarded stream renumbers its packets around a pause.
 */
import { ForwardedStream } from './ForwardedStream';
import { readConstraints, selectVideos } from './selectVideos';

test.each([
  ['all where nothing is said', {}, { ana: 2160, ben: 2160, eva: 2160 }],
  ['the first ones', { lastN: 1 }, { ana: 2160 }],
  ['the selected before the others', { lastN: 1, selectedSources: ['gone', 'eva'] }, { eva: 2160 }],
  [
    'none that nobody looks at',
    {
      lastN: 2,
      defaultConstraints: { maxHeight: 0 },
      constraints: { eva: { maxHeight: 180 }, ben: { maxHeight: 720 } },
    },
    { ben: 720, eva: 180 },
  ],
  [
    'what is left of a wish that makes no sense',
    { lastN: 'many', selectedSources: 7, constraints: { ana: null } },
    { ana: 2160, ben: 2160, eva: 2160 },
  ],
])('a client gets %s', (_name, wishes, videos) => {
  const selected = selectVideos(['ana', 'ben', 'eva'], readConstraints(wishes));
  // Objects are compared without regard to the order of their keys, so the order of the selection
  // isn't checked.
  expect(Object.fromEntries(selected)).toEqual(videos);
});

test('a stream goes on without a gap after a pause, whatever was missed', () => {
  const stream = new ForwardedStream();
  expect([65534, 65535, 0].map(sequence => stream.next(sequence))).toEqual([65534, 65535, 0]);
  stream.pause();
  // 40000 follows on the 0 sent last and becomes 1. 40002 keeps its distance and becomes 3, which
  // leaves 2 for the late 40001.
  expect([40000, 40002, 40001].map(sequence => stream.next(sequence))).toEqual([1, 3, 2]);
  expect(stream.toOriginal(3)).toBe(40002);
});
