/*
 * Feeds offers into a test conference and checks the outcome: refusal, failure, replacement by a
 * later offer, or the way chosen to the bridge. Sessions are fakes whose fields and methods each
 * case overrides.
 */
import { VantroConferenceErrors } from '../errors';
import { VantroConferenceEvents as Events } from '../events';
import {
  createConference,
  createConnection,
  createSession,
  occupant,
  parseXml,
  recordEvents,
} from '../testing/conference';

const offer = (contents = '') => parseXml(`<jingle>${contents}</jingle>`);

test.each([
  [
    'the bridge, but not from the focus',
    { remoteJid: occupant('bbbbbbbb'), isP2P: false },
    ['security-error', 'Rejecting session-initiate from non-focus.'],
  ],
  [
    'another participant',
    { remoteJid: occupant('bbbbbbbb'), isP2P: true },
    ['decline', 'P2P disabled'],
  ],
])('an offer of %s is refused', (_name, fields, [reason, reasonDescription]) => {
  const conference = createConference();
  const session = createSession(fields);
  // The content is named "0", which the check of peer offers lets through, so the second case gets
  // as far as the check whether P2P is enabled.
  conference.onIncomingCall(session, offer('<content name="0"/>'), 0);
  expect(session.terminate.mock.calls[0]?.[2]).toEqual({
    reason,
    reasonDescription,
    sendSessionTerminate: true,
  });
  // A refused session is never stored in the conference.
  expect(conference.getMediaSessions()).toEqual([]);
});

const failure = new Error('no codec in common');
// The two cases fail differently, one by an error thrown on the spot and one through the failure
// callback, yet must look the same from outside.
test.each([
  [
    'initialised',
    {
      initialize: () => {
        throw failure;
      },
    },
  ],
  [
    'accepted',
    { acceptOffer: (_offer: Element, _done: unknown, fail: (e: unknown) => void) => fail(failure) },
  ],
])('a media session that can’t be %s fails the conference', (_name, fields) => {
  const conference = createConference();
  const events = recordEvents(conference, Events.CONFERENCE_FAILED);
  conference.onIncomingCall(createSession(fields), offer(), 0);
  // Two events, because the offer came from the other side.
  expect(events).toEqual([
    [Events.CONFERENCE_FAILED, VantroConferenceErrors.OFFER_ANSWER_FAILED, failure],
    [Events.CONFERENCE_FAILED, 'conference.jingleError'],
  ]);
});

test('a session that ended before it was accepted does no harm', () => {
  const conference = createConference();
  const events = recordEvents(conference, Events.CONFERENCE_FAILED);
  // This mock never answers, so the first session is still waiting when the second offer takes its
  // place.
  const first = createSession({ acceptOffer: jest.fn() });
  conference.onIncomingCall(first, offer(), 0);
  conference.onIncomingCall(createSession(), offer(), 0);
  // The third argument is the failure callback. Called this late, it must stay silent, because the
  // conference holds another session by then.
  jest.mocked(first.acceptOffer).mock.calls[0]![2](new Error('closed'));
  expect(first.close).toHaveBeenCalled();
  expect(events).toEqual([]);
});

const data = '<content name="data"/>';
const socket = (host: string) =>
  `<content name="video"><transport><web-socket url="wss://${host}/"/></transport></content>`;
/**
 * The bridge channel gets two arguments of which one is null: a peer connection for a data
 * channel, or the address of a socket.
 */
const overSctp = [expect.anything(), null];

// Each row holds a name, the contents of the offer, the connection's channel settings and the
// expected arguments. Undefined means that no channel is opened at all.
test.each([
  ['data channel', data, {}, overSctp],
  ['data channel rather than socket', data + socket('a'), {}, overSctp],
  ['socket on request', data + socket('a'), { preferSctp: false }, [null, 'wss://a/']],
  ['another socket', socket('a') + socket('b'), { ignoreDomain: 'a' }, [null, 'wss://b/']],
  ['the only socket', socket('a'), { ignoreDomain: 'a' }, [null, 'wss://a/']],
  ['nothing', '', {}, undefined],
])('the way to the bridge: %s', (_name, contents, bridgeChannel, expected) => {
  const conference = createConference({}, createConnection({ bridgeChannel }));
  const initialize = jest.spyOn(conference.rtc, 'initializeBridgeChannel').mockReturnValue();
  conference.onIncomingCall(createSession(), offer(contents), 0);
  expect(initialize.mock.calls[0]).toEqual(expected);
});
