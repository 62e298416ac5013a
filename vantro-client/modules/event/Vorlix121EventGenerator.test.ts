/*
 * Lets three people join and two leave, and expects an event only when the limit of two is
 * crossed, carrying the old value and then the new one.
 */
import { VantroConferenceEvents as Events } from '../../events';
import { createConference, occupant, recordEvents } from '../../testing/conference';

test('a call of two becomes a conference, and a call of two again', () => {
  const conference = createConference();
  const events = recordEvents(conference, Events.VORLIX121_STATUS);
  for (const id of ['aaaaaaaa', 'bbbbbbbb', 'cccccccc']) {
    conference.onMemberJoined(occupant(id), id, 'participant', false);
  }
  conference.onMemberLeft(occupant('aaaaaaaa'));
  conference.onMemberLeft(occupant('bbbbbbbb'));
  expect(events).toEqual([
    [Events.VORLIX121_STATUS, true, false],
    [Events.VORLIX121_STATUS, false, true],
  ]);
});
