/*
 * Exercises source name parsing and what the signaling layer makes of another participant's
 * presence. The helper `eventsAfter` builds a conference, records the signaling events, feeds in
 * presences from one endpoint and hands back both the record and the layer. Tables then compare
 * the record exactly, order included, while the remaining tests query the layer about sources and
 * codecs that the presence left open.
 */
import { createConference, receivePresence } from '../../testing/conference';
import { SignalingEvents } from './SignalingEvents';
import { getMediaTypeFromSourceName, getSourceIndexFromSourceName } from './sourceNames';

const { SOURCE_MUTED_CHANGED, SOURCE_UPDATED, SOURCE_VIDEO_TYPE_CHANGED, PEER_MUTED_CHANGED } =
  SignalingEvents;
const ben = 'bbbbbbbb';

// Where a parser is expected to throw, its column holds the error message instead of a value. A
// name ending right after the letter, such as `1a2b3c4d-v`, has index 0 because `Number('')` is 0.
test.each([
  ['1a2b3c4d-v1', 'video', 1],
  ['1a2b-3c4d-a0', 'audio', 0],
  ['1a2b3c4d-v', 'video', 0],
  ['1a2b3c4d-vq', 'video', 'Failed to parse track idx for source name: 1a2b3c4d-vq'],
  ['1a2b3c4d-x0', 'Invalid source name: 1a2b3c4d-x0', 0],
  ['v0', 'Invalid source name: v0', 0],
])('the source name %s', (name, mediaType, index) => {
  // Turns a throw into its message, so that one `toBe` covers both outcomes.
  const read = <Value>(parse: (name: string) => Value) => {
    try {
      return parse(name);
    } catch (error) {
      return (error as Error).message;
    }
  };
  expect(read(getMediaTypeFromSourceName)).toBe(mediaType);
  // `audio` and `video` both have five letters and the error messages are longer, so the index is
  // checked only for names whose media type could be read.
  if (mediaType.length === 5) expect(read(getSourceIndexFromSourceName)).toBe(index);
});

/** What the layer says while these presences of Ben's come in. */
function eventsAfter(...presences: string[]) {
  const conference = createConference();
  const { _signalingLayer: layer } = conference;
  const events: unknown[][] = [];
  // The listeners are in place before the first presence arrives, as the first one already causes
  // events.
  for (const name of Object.values(SignalingEvents)) {
    layer.on(name, (...details) => events.push([name, ...details]));
  }
  for (const elements of presences) receivePresence(conference, ben, elements);
  return { events, layer };
}

const sources = (value: unknown) => `<SourceInfo>${JSON.stringify(value)}</SourceInfo>`;
const camera = 'bbbbbbbb-v0';
/**
 * The order matters: the two specific events come before the combined one.
 */
const cameraIsOn = [
  [SOURCE_MUTED_CHANGED, camera, false],
  [SOURCE_VIDEO_TYPE_CHANGED, camera, 'camera'],
  [SOURCE_UPDATED, camera, ben, false, 'camera'],
];

test.each([
  ['a camera, told twice', [sources({ [camera]: {} }), sources({ [camera]: {} })], cameraIsOn],
  ['sources that went away', [sources({ [camera]: {} }), sources({})], cameraIsOn],
  [
    'a source of somebody else',
    [sources({ 'aaaaaaaa-a0': { muted: true } })],
    [[SOURCE_UPDATED, 'aaaaaaaa-a0', ben, true, undefined]],
  ],
  [
    'an older client',
    ['<audiomuted>true</audiomuted>'],
    [[PEER_MUTED_CHANGED, ben, 'audio', true]],
  ],
  ['older elements beside newer ones', [`<audiomuted>true</audiomuted>${sources({})}`], []],
  ['names that make no sense', [sources({ camera: {}, '': {}, [camera]: null })], cameraIsOn],
  ['no JSON', ['<SourceInfo>{</SourceInfo>'], []],
  ['no record', [sources(null), sources(7)], []],
])('%s', (_name, presences, expected) => {
  expect(eventsAfter(...presences).events).toEqual(expected);
});

test('a source that was never announced counts as muted', () => {
  const { layer } = eventsAfter(sources({}));
  expect(layer.getPeerMediaInfo(ben, 'video', camera)).toEqual({
    muted: true,
    videoType: 'camera',
  });
  // Without a hyphen the name has no media type, so `videoType` is undefined, which `toEqual`
  // treats like a missing key.
  expect(layer.getPeerSourceInfo(ben, 'nonsense')).toEqual({ muted: true });
  expect(layer.getPeerSourceInfo('aaaaaaaa', 'aaaaaaaa-v0')).toBeUndefined();
});

// An empty element means an empty list, not a list with one empty name.
test.each([
  ['vp9,vp8', ['vp9', 'vp8']],
  ['', []],
])('the codecs "%s" of a participant', (codecs, codecList) => {
  const element = `<vantro_participant_codecList>${codecs}</vantro_participant_codecList>`;
  const { layer } = eventsAfter(`${sources({})}${element}`);
  expect(layer.getPeerMediaInfo(ben, 'video')).toEqual({ muted: true, codecList });
});
