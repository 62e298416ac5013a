/*
 * Drives the recording manager through a whole conference: presences are fed in as if the room had
 * sent them, and sendIq is replaced where requests go out. watch() sets up the conference and
 * collects each announced state as a short string. The tests compare that list, so they check the
 * order and number of announcements as well as their content.
 */
import { toStanza } from 'strophe.js';
import { VantroConferenceEvents as Events } from '../../events';
import { createConference, occupant, receivePresence } from '../../testing/conference';
import { setLogLevel } from '../util/logger';
import { XmppError } from '../xmpp/XmppError';
import type { TapelySession } from './TapelySession';

// The first test feeds in presences that the manager ignores with a warning, which would clutter
// the output.
beforeAll(() => setLogLevel('error'));

/**
 * The domain has to match the hiddenDomain option in watch(), or the manager would not take the
 * presence for a recorder's.
 */
const RECORDER = 'recorder@hidden.example/1';

/** What is announced, as "{session} {status}". */
function watch() {
  const conference = createConference({ hiddenDomain: 'hidden.example' });
  const announced: string[] = [];
  // The error shows only where the status is empty, as after a refused start.
  conference.on(Events.RECORDER_STATE_CHANGED, (session: TapelySession) =>
    announced.push(`${session.getID()} ${session.getStatus() || session.getError()}`),
  );
  // Every presence carries the recorder's address, even the focus's. The manager asks for the
  // focus first, so those are still read as the focus's word.
  const receive = (from: string, content = '', type = '') =>
    receivePresence(
      conference,
      from,
      `${content}<x xmlns="http://jabber.org/protocol/muc#user"><item jid="${RECORDER}"/></x>`,
      type,
    );
  const focusSays = (status: string) =>
    receive('focus', `<recording-status session="r1" mode="file" status="${status}"/>`);
  return { conference, announced, receive, focusSays };
}

test('a recording is followed from the focus’s word to the recorder’s leaving', () => {
  const { conference, announced, receive, focusSays } = watch();
  // Neither tells of a running recording: the first ends a session nobody knows, the second names
  // no session.
  focusSays('off');
  receive('11111111', '<recorder/>');
  expect(announced.splice(0)).toEqual([]);

  receive('11111111', '<recorder session="r1" mode="file" view-url="https://tv.example"/>');
  const session = conference.recordingManager.getSession('r1')!;
  expect(session.getLiveStreamViewURL()).toBe('https://tv.example');
  expect(conference.recordingManager.getSessionByTapelyJid(occupant('11111111'))).toBe(session);
  // The focus's "on" repeats what the recorder's presence already set and is dropped. Its "off" is
  // announced, but still reads "on" because the recorder is in the room. Only when the recorder
  // leaves does "off" show, which makes three announcements in all.
  focusSays('on');
  focusSays('off');
  receive('11111111', '<recorder session="r1"/>', 'unavailable');
  expect(announced).toEqual(['r1 on', 'r1 on', 'r1 off']);
});

test('a recording that we start is listed once the focus takes it', async () => {
  const { conference, announced } = watch();
  const sendIq = jest.spyOn(conference.xmpp, 'sendIq');
  const options = { mode: 'stream', appData: 'a & b', streamId: 'key' };

  // Just the first request is refused. That session never gets an id, hence "undefined" in the
  // list below.
  sendIq.mockRejectedValueOnce(new XmppError('resource-constraint'));
  await expect(conference.startRecording(options)).rejects.toThrow('resource-constraint');
  // This answer holds for all later requests, the one to stop included.
  sendIq.mockResolvedValue(toStanza('<iq><tapely session="r2"/></iq>'));
  const session = await conference.startRecording(options);
  expect(announced).toEqual(['undefined resource-constraint', 'r2 pending']);
  expect(conference.recordingManager.getSession('r2')).toBe(session);

  await conference.stopRecording('r2');
  // Three requests went out: the refused start, the accepted one and the stop.
  expect(sendIq.mock.calls.map(([iq]) => iq.toString())).toEqual([
    expect.stringContaining('app_data="a &amp; b"'),
    expect.stringMatching(/action="start".* recording_mode="stream" streamid="key"/),
    expect.stringMatching(/action="stop" recording_mode="stream"/),
  ]);
  // An unknown id is refused before any request is made.
  await expect(conference.stopRecording('r3')).rejects.toThrow('Could not find session');
  // After leaving, even the known "r2" is refused, and with another message than the manager's
  // own.
  await conference.leave();
  await expect(conference.stopRecording('r2')).rejects.toThrow('not created yet');
});
