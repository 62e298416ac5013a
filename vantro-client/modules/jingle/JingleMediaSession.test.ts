/*
 * Runs a media session against a fake peer connection and a mocked request sender, to check what
 * it announces, which events it emits and which tracks stay when a step fails or is overtaken.
 * `createSession` installs the fake as a global, accepts an offer from a fixture with one
 * microphone and hands back the mocked replies, the list of events and a readable list of the
 * requests. The tests then make a reply or a description fail, hang or call back into the session
 * at a chosen moment.
 */
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { parse, write } from 'sdp-transform';
import { createConference, createTrack, parseXml } from '../../testing/conference';
import { RTCEvents, XMPPEvents } from '../../events';
import { setLogLevel } from '../util/logger';
import { XmppError } from '../xmpp/XmppError';
import { JingleMediaSession } from './JingleMediaSession';
import { childElement, childElements } from './elements';
import type { Builder } from './namespaces';
import { readSources } from './sources';

/** As much of the media engine as a negotiation needs: a section that sends has an SSRC. */
class FakePeerConnection extends EventTarget {
  /**
   * The instance made last, by which a test reaches the engine inside the session it has just
   * created.
   */
  static current: FakePeerConnection;
  /**
   * Shared by all instances and not reset between tests, so a number isn't given out twice.
   */
  static lastSsrc = 0;
  signalingState = 'stable';
  connectionState = 'new';
  localDescription?: { sdp: string };
  /**
   * Makes one remote description fail and then clears itself, so the step after the refused one
   * can succeed.
   */
  refusesNext = false;
  onDescribed = () => {};
  private readonly transceivers = new Map<string, FakeTransceiver>();
  private sections: { mid?: string; type: string }[] = [];

  constructor() {
    super();
    FakePeerConnection.current = this;
  }

  getTransceivers = () => [...this.transceivers.values()];

  async setRemoteDescription({ sdp }: { sdp: string }) {
    if (this.refusesNext) {
      this.refusesNext = false;
      throw new Error('refused');
    }
    this.sections = parse(sdp).media;
    for (const { mid = '', type } of this.sections) {
      // A transceiver is kept for its `mid` across descriptions, so its direction and SSRC outlast
      // a new negotiation. The data section gets none.
      if (type !== 'application' && !this.transceivers.has(mid)) {
        this.transceivers.set(mid, new FakeTransceiver(mid));
      }
    }
  }

  async createAnswer() {
    const media = this.sections.map(({ mid = '', type }) => {
      // An SSRC of 0 stands for a section that doesn't send, and leaves the list empty.
      const ssrc = this.transceivers.get(mid)?.ssrc;
      const ssrcs = ssrc ? [{ id: ssrc, attribute: 'cname', value: 'me' }] : [];
      return { mid, type, port: 9, protocol: 'x', payloads: '0', rtp: [], fmtp: [], ssrcs };
    });
    const origin = { username: '-', sessionId: 1, sessionVersion: 1, netType: 'IN', ipVer: 4 };
    return {
      sdp: write({ version: 0, name: '-', origin: { ...origin, address: '' }, media } as never),
    };
  }

  async setLocalDescription(description: { sdp: string }) {
    this.localDescription = description;
    this.onDescribed();
  }

  close() {}
}

class FakeTransceiver {
  ssrc = 0;
  readonly receiver = { track: {} };
  readonly sender = { track: null, replaceTrack: async () => {} };
  private currentDirection = 'inactive';

  constructor(readonly mid: string) {}

  get direction() {
    return this.currentDirection;
  }

  set direction(direction: string) {
    this.currentDirection = direction;
    // Setting `sendonly` draws a fresh number even if the section was sending already: the first
    // such call gives 1, the next 2. Another direction puts it back to 0.
    this.ssrc = direction === 'sendonly' ? ++FakePeerConnection.lastSsrc : 0;
  }
}

beforeAll(() => setLogLevel('error'));

const offer = parseXml(readFileSync(path.join(__dirname, 'fixtures/offer.xml'), 'utf8'));

/** A session that was accepted with a microphone; what it sends to the focus, and its events. */
async function createSession() {
  Object.assign(globalThis, { RTCPeerConnection: FakePeerConnection, MediaStream: Object });
  const { rtc, _signalingLayer } = createConference();
  // Room events are kept as plain names and track events as pairs of event and source name, in one
  // list.
  const events: unknown[] = [];
  for (const event of [RTCEvents.REMOTE_TRACK_ADDED, RTCEvents.REMOTE_TRACK_REMOVED]) {
    rtc.on(event, track => events.push([event, track.getSourceName()]));
  }
  // One reply serves for all requests, since the session waits for replies but reads nothing from
  // them.
  const answer = jest.fn<Promise<Element>, [Builder]>().mockResolvedValue(offer);
  const session = new JingleMediaSession(
    'me',
    '1',
    'focus',
    { sendIq: answer, jingle: { forget: () => {} } },
    {},
    {},
    false,
    false,
  );
  const room = { emit: (event: string) => events.push(event) };
  session.initialize({ eventEmitter: room }, rtc, _signalingLayer, {});
  const microphone = createTrack('audio');
  microphone.setSourceName('me-a0');
  await new Promise<void>((resolve, reject) =>
    session.acceptOffer(offer, resolve, reject, [microphone]),
  );
  // Turns a request into the name of its first child and of the sources in it. The accept request
  // begins with the group element and so reads `group`, which is why a test cuts off the first
  // entry.
  const announced = () =>
    answer.mock.calls.map(([iq]) => {
      const jingle = childElement(parseXml(iq.tree().toString()), 'jingle')!;
      const [what] = childElements(jingle);
      const sources = childElements(what!, 'description').flatMap(readSources);
      return [what!.localName, ...sources.map(({ name }) => name)].join(' ');
    });
  return { session, events, answer, announced };
}

const camera = () => {
  const track = createTrack('video', 'camera');
  track.setSourceName('me-v0');
  return track;
};

test('a source that the focus refuses isn’t sent, and the next one is', async () => {
  const { session, events, answer, announced } = await createSession();
  // Queued after the accept request has been answered, so it hits the announcement of the camera.
  answer.mockRejectedValueOnce(new XmppError('not-allowed', 'Too many'));
  await expect(session.addTracks([camera()])).rejects.toThrow('Too many');
  expect(events).toContain(XMPPEvents.SOURCE_ADD_ERROR);
  // The microphone is left. The refused camera was taken out again without an announcement, so no
  // `sources-removed` stands between the two additions below.
  expect(session.peerconnection.getLocalTracks()).toHaveLength(1);

  const track = camera();
  await session.addTracks([track]);
  await session.replaceTrack(track, undefined);
  expect(announced().slice(1)).toEqual([
    'sources-added me-v0',
    'sources-added me-v0',
    'sources-removed me-v0',
  ]);
});

test('a step that the media engine refuses leaves the one before it in force', async () => {
  const { session, announced } = await createSession();
  // The refusal comes before the announcement, so the failed attempt sends nothing.
  FakePeerConnection.current.refusesNext = true;
  await expect(session.addTracks([camera()])).rejects.toThrow('refused');
  expect(session.peerconnection.getLocalTracks()).toHaveLength(1);
  await session.addTracks([camera()]);
  expect(announced().at(-1)).toBe('sources-added me-v0');
});

test('a change that the session doesn’t live to see ends with it', async () => {
  const { session, events } = await createSession();
  const engine = FakePeerConnection.current;
  const begun = new Promise<void>(resolve => {
    // Shadows the method on this instance with a step that begins and doesn't end, so the session
    // is closed in the middle of it.
    engine.setRemoteDescription = () => {
      resolve();
      return new Promise(() => {});
    };
  });
  const added = session.addTracks([camera()]);
  await begun;
  session.close();
  await expect(added).rejects.toThrow('closed');
  expect(events).not.toContain(XMPPEvents.SOURCE_ADD_ERROR);
});

test('nothing is told of the tracks of somebody who left before they came', async () => {
  const { session, events } = await createSession();
  const [voice] = readSources(
    parseXml(`<description media="audio"><source ssrc="9">
      <source-info name="cccccccc-a0" owner="cccccccc"/></source></description>`),
  );
  const engine = FakePeerConnection.current;
  const cameraAdded = new Promise<void>(resolve => {
    // Two descriptions are needed: during the first the camera is queued behind the new voice, and
    // during the next the voice's owner leaves.
    engine.onDescribed = () => {
      engine.onDescribed = () => session.removeRemoteStreamsOnLeave('cccccccc');
      session.addTracks([camera()]).then(resolve);
    };
  });
  session.addRemoteSources([voice!]);
  await cameraAdded;
  // Goes through one more change before the events are read, to give a late event the chance to
  // show.
  await session.setVideoCodecs(['vp8']);
  const names = events.flatMap(event => (Array.isArray(event) ? event[1] : []));
  expect(names).toEqual(['bbbbbbbb-a0', 'bbbbbbbb-v0']);
});
