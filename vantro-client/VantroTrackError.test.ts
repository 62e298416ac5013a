/*
 * Checks which `name` and `message` the constructor derives from its arguments. The errors are
 * built while the table is put together, before a test body runs, so a constructor that throws
 * fails the whole table and not one row.
 */
import { VantroTrackError } from './VantroTrackError';

/**
 * With only these two limits set, a failed `width` is looked up as `minWidth` and puts 1280 at the
 * end of the message.
 */
const hd = { video: { mandatory: { minWidth: 1280, maxHeight: 720 } } };

test.each([
  [
    'a code',
    new VantroTrackError('gum.timeout'),
    'gum.timeout',
    'Could not start media source. Timeout occurred!',
  ],
  [
    'a code with a text',
    new VantroTrackError('gum.timeout', 'Too late'),
    'gum.timeout',
    'Too late',
  ],
  [
    'a code without a message',
    new VantroTrackError('track.no_stream_tracks_found'),
    'Error',
    'track.no_stream_tracks_found',
  ],
  [
    'a refused permission',
    new VantroTrackError({ name: 'NotAllowedError' }, {}, ['audio', 'video']),
    'gum.permission_denied',
    'User denied permission to use device(s): audio, video',
  ],
  [
    'a resolution that no camera has',
    new VantroTrackError({ name: 'OverconstrainedError', constraint: 'width' }, hd, ['video']),
    'gum.unsupported_resolution',
    'Video resolution is not supported: 1280',
  ],
  [
    'the same while only sound was wanted',
    new VantroTrackError({ name: 'OverconstrainedError', constraint: 'width' }, hd, ['audio']),
    'gum.constraint_failed',
    'Constraint could not be satisfied: width',
  ],
  [
    'another constraint',
    new VantroTrackError({ name: 'OverconstrainedError', constraintName: 'frameRate' }, hd),
    'gum.constraint_failed',
    'Constraint could not be satisfied: frameRate',
  ],
  [
    'anything else',
    new VantroTrackError({ name: 'AbortError', message: 'Hardware trouble' }),
    'gum.general',
    'Hardware trouble',
  ],
])('%s', (_name, error, name, message) => {
  // `toMatchObject` compares these two properties alone; the `gum` record that capture errors also
  // carry is not looked at.
  expect(error).toMatchObject({ name, message });
});
