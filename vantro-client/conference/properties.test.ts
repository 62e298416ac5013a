/*
 * Feeds a conference a row of presences and checks the events that come out of each. The rows
 * build on one another: a presence replaces the properties of the one before, so a key that is
 * left out counts as withdrawn. That is why the codecs row also lifts the camera limit set just
 * before it.
 */
import { VantroConferenceEvents as Events } from '../events';
import { createConference, receivePresence, recordEvents } from '../testing/conference';
import type { ConferenceProperties } from './properties';

const {
  AUDIO_UNMUTE_PERMISSIONS_CHANGED: AUDIO,
  VIDEO_UNMUTE_PERMISSIONS_CHANGED: VIDEO,
  CONFERENCE_VISITOR_CODECS_CHANGED: CODECS,
} = Events;

/** What follows from each presence of the focus, after the first. */
const presences: [string, ConferenceProperties, unknown[][]][] = [
  ['nothing', {}, []],
  [
    'no limits',
    { 'bridge-count': '1' },
    [
      [AUDIO, false],
      [VIDEO, false],
    ],
  ],
  ['the same again', { 'bridge-count': '1' }, []],
  ['no more cameras', { 'video-limit-reached': 'true' }, [[VIDEO, true]]],
  [
    'codecs',
    { 'visitor-codecs': 'vp8,,H264,av1' },
    [
      [VIDEO, false],
      [CODECS, ['vp8', 'av1']],
    ],
  ],
  ['no codecs any more', { 'visitor-count': '2' }, [[CODECS, undefined]]],
];

test('the focus tells who may send and what visitors understand', () => {
  const conference = createConference();
  const events = recordEvents(conference, AUDIO, VIDEO, CODECS);
  for (const [name, properties, expected] of presences) {
    receiveProperties('focus', properties);
    // Emptying the record leaves only new events for the next round; the name is compared as well
    // so that a failure shows its row.
    expect([name, events.splice(0)]).toEqual([name, expected]);
  }
  expect(conference.getProperty('visitor-count')).toBe('2');

  // Properties from an occupant other than the focus leave the conference as it was.
  receiveProperties('bbbbbbbb', { 'video-limit-reached': 'true' });
  expect(conference.getProperty('video-limit-reached')).toBeUndefined();

  function receiveProperties(from: string, properties: ConferenceProperties) {
    const elements = Object.entries(properties).map(
      ([key, value]) => `<property key="${key}" value="${value}"/>`,
    );
    const content = `<conference-properties>${elements.join('')}</conference-properties>`;
    receivePresence(conference, from, content);
  }
});
