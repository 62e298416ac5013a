/*
 * Plays one call through a series of presences and checks which of them reach the conference as
 * state changes. Afterwards the address must be free again, and no call possible once the room is
 * left.
 */
import { VantroConferenceEvents as Events } from '../../events';
import { createConference, receivePresence } from '../../testing/conference';
import { setLogLevel } from '../util/logger';

beforeAll(() => setLogLevel('error'));

test('a call to a video phone is followed until it ends', async () => {
  const conference = createConference();
  const states: unknown[] = [];
  conference.on(Events.VIDEO_SIP_GW_SESSION_STATE_CHANGED, ({ address, newState }) =>
    states.push([address, newState]),
  );
  const call = () => conference.createVideoSIPGWSession('room@sip.example', 'Room');
  const receive = (attributes: string) =>
    receivePresence(conference, '22222222', `<tapely-sip-call-state ${attributes}/>`);
  call();
  expect(call()).toEqual(new Error('error_session_already_exists'));
  // The first three change nothing: one has no address, one a state that isn't known, and one an
  // address that wasn't called.
  for (const attributes of [
    'state="on"',
    'state="ringing" sipaddress="room@sip.example"',
    'state="on" sipaddress="other@sip.example"',
    'state="retrying" sipaddress="room@sip.example"',
    'state="failed" sipaddress="room@sip.example" failure_reason="busy"',
  ]) {
    receive(attributes);
  }
  expect(states).toEqual([
    ['room@sip.example', 'retrying'],
    ['room@sip.example', 'failed'],
  ]);
  // The failure removed the session, so the same address can be called anew.
  expect(call()).not.toBeInstanceOf(Error);
  await conference.leave();
  expect(call()).toEqual(new Error('error_no_connection'));
});
