/*
 * Gives unit tests a conference without a service. The conference and its room are real, but what
 * the room would send is stubbed, and `receivePresence` plays the incoming side from XML text.
 * Tracks and sessions are plain objects cast to the real types, with just the members listed here.
 * Importing the module also registers the clean-up that leaves each conference made by
 * `createConference`.
 */
import { DOMParser } from '@xmldom/xmldom';
import type { VantroConference } from '../VantroConference';
import { VantroConnection } from '../VantroConnection';
import { VantroLocalTrack } from '../modules/RTC/VantroLocalTrack';
import type { VantroRemoteTrack } from '../modules/RTC/VantroRemoteTrack';
import type { JingleMediaSession } from '../modules/jingle/JingleMediaSession';
import type { ConferenceConfig } from '../conference/ConferenceOptions';

const ROOM = 'standup@rooms.example';
export const occupant = (endpointId: string) => `${ROOM}/${endpointId}`;

const open: VantroConference[] = [];
// `splice(0)` empties the list while handing it over, so no conference is left twice. `allSettled`
// keeps one failed leave from failing the test or cutting the others short.
afterEach(async () => {
  await Promise.allSettled(open.splice(0).map(conference => conference.leave()));
});

/** A conference whose room never hears back from the service. */
export function createConference(config: ConferenceConfig = {}, connection = createConnection()) {
  // `config` is spread last and only one level deep: a `p2p` given by the test replaces the whole
  // default object.
  const conference = connection.initVantroConference('standup', {
    p2p: { enabled: false },
    ...config,
  });
  open.push(conference);
  const room = conference.room!;
  jest.spyOn(room, 'leave').mockResolvedValue();
  jest.spyOn(room, 'sendPresence').mockReturnValue();
  jest.spyOn(room, 'muteParticipant').mockReturnValue();
  return conference;
}

export function createConnection(options = {}) {
  // Nothing connects until `connect` is called. As `options` is spread one level deep, a test that
  // passes `hosts` has to give both domains.
  return new VantroConnection(undefined, undefined, {
    serviceUrl: 'wss://service.example',
    hosts: { domain: 'example', muc: 'rooms.example' },
    ...options,
  });
}

/**
 * The types of xmldom are not those of the browser's DOM, hence the cast by way of `unknown`.
 */
export function parseXml(xml: string): Element {
  return new DOMParser().parseFromString(xml, 'text/xml').documentElement as unknown as Element;
}

/** What the room passes on of somebody, by his endpoint id. */
export function receivePresence({ room }: VantroConference, from: string, content = '', type = '') {
  // `content` goes in as markup, so a text with `&` or `<` must come escaped. An empty `type`
  // leaves the attribute out, which in XMPP means that the occupant is available; "unavailable"
  // means that he left.
  room!.handlePresence(
    parseXml(
      `<presence xmlns="jabber:client" from="${room!.roomjid}/${from}" ${type && `type="${type}"`}>
         ${content}
       </presence>`,
    ),
  );
}

/** All events of these names, as they come. */
export function recordEvents(conference: VantroConference, ...names: string[]) {
  // The array keeps growing after it is returned, so call this before the step under test. An
  // event with two arguments becomes `[name, first, second]`.
  const events: unknown[][] = [];
  for (const name of names) conference.on(name, (...args) => events.push([name, ...args]));
  return events;
}

let lastTrackId = 0;

export function createTrack(mediaType: 'audio' | 'video', videoType?: 'camera' | 'desktop') {
  // Counts on through all tests of a file, so no two tracks share an id: the first is `track-1`,
  // the next `track-2`.
  const id = ++lastTrackId;
  // A real EventTarget, so that a test can dispatch events such as "ended" to whoever listens.
  const media = Object.assign(new EventTarget(), {
    id: `track-${id}`,
    kind: mediaType,
    enabled: true,
    getSettings: () => ({ width: 1280, height: 720 }),
    stop: () => {},
  }) as unknown as MediaStreamTrack;
  const stream = {
    getTracks: () => [media],
    removeTrack: () => {},
  } as unknown as MediaStream;
  return new VantroLocalTrack(id, { stream, track: media, mediaType, videoType });
}

/** Ben's microphone, over the bridge. */
export function createRemoteTrack(fields: Partial<VantroRemoteTrack> = {}) {
  return {
    isP2P: false,
    isLocal: () => false,
    getParticipantId: () => 'bbbbbbbb',
    getType: () => 'audio',
    isAudioTrack: () => true,
    isVideoTrack: () => false,
    addEventListener: jest.fn(),
    ...fields,
  } as unknown as VantroRemoteTrack;
}

/** A media session that takes whatever it is given. */
export function createSession(fields: Partial<JingleMediaSession> = {}) {
  // A new mock for each method, so that their calls are counted apart. `acceptOffer` reports
  // success before it returns.
  const settled = () => jest.fn(() => Promise.resolve());
  return {
    remoteJid: occupant('focus'),
    isP2P: false,
    sid: 'session',
    peerconnection: {
      getLocalTracks: () => [],
      getRemoteTracks: () => [],
    },
    initialize: jest.fn(),
    acceptOffer: jest.fn((_offer, onSuccess) => onSuccess()),
    addEventListener: jest.fn(),
    invite: settled(),
    addTracks: settled(),
    replaceTrack: settled(),
    setMediaTransferActive: settled(),
    setP2pVideoTransferActive: settled(),
    setSenderVideoConstraint: settled(),
    setVideoCodecs: settled(),
    terminate: jest.fn(),
    close: jest.fn(),
    ...fields,
  } as unknown as jest.Mocked<JingleMediaSession>;
}
