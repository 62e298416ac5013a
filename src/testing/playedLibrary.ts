/**
 * In tests this stands where the client library is: a conference in which the test says what
 * happens. `connections` has all that were ever made, the latest last.
 */
import { ListenerBase } from '../../vantro-client/modules/util/ListenerBase';
import { VantroConferenceEvents, VantroConnectionEvents } from '../../vantro-client/events';
import type { LogTransport } from '../../vantro-client/modules/util/logger';

export * from '../../vantro-client/errors';
export * from '../../vantro-client/events';

/**
 * The constructor of `PlayedConnection` adds to it and nothing here empties it, so a test that
 * follows others in the same file should look at the last entry, not the first.
 */
export const connections: PlayedConnection[] = [];

/**
 * A local track whose answers all follow from the device name: "audio" gives an audio track
 * without a video type, "desktop" gives type "video" with video type "desktop".
 */
export class PlayedTrack extends ListenerBase {
  disposed = false;
  conference: PlayedConference | undefined;
  private muted = false;
  /**
   * One object for the life of the track, so a test can see through `getTrack` whether the code
   * under test stopped it.
   */
  readonly media = { stop: jest.fn(), enabled: true, getSettings: () => ({ width: 640 }) };

  constructor(readonly device: string) {
    super();
  }
  getId = () => `${this.device}-track`;
  getStreamId = () => `${this.device}-stream`;
  getStream = () => ({ toURL: () => `${this.device}-url`, getAudioTracks: () => [] });
  getTrack = () => this.media;
  getType = () => (this.device === 'audio' ? 'audio' : 'video');
  getVideoType = () => ({ audio: undefined, video: 'camera', desktop: 'desktop' })[this.device];
  isAudioTrack = () => this.getType() === 'audio';
  isVideoTrack = () => this.getType() === 'video';
  isLocal = () => true;
  isMuted = () => this.muted;
  isReceivingData = () => true;
  getCameraFacingMode = () => 'user';
  /**
   * Changes the state without emitting an event; a test that needs the mute event has to emit it.
   */
  async mute() {
    this.muted = true;
  }
  async dispose() {
    this.disposed = true;
  }
}

/** A voice. */
export class PlayedRemoteTrack extends ListenerBase {
  /**
   * Written by `_setVolume` of the audio track below. `getStream` makes new objects at each call,
   * but they all write to this field, so the test reads the last volume here.
   */
  volume = 1;
  constructor(
    private readonly owner: string,
    readonly conference: PlayedConference,
  ) {
    super();
  }
  getId = () => `${this.owner}-a0-1`;
  getParticipantId = () => this.owner;
  getStreamId = () => `${this.owner}-stream`;
  getStream = () => ({
    toURL: () => `${this.owner}-url`,
    getAudioTracks: () => [{ _setVolume: (volume: number) => (this.volume = volume) }],
  });
  getType = () => 'audio';
  getSSRC = () => 1;
  getSourceName = () => `${this.owner}-a0`;
  isAudioTrack = () => true;
  isVideoTrack = () => false;
  isLocal = () => false;
  isMuted = () => false;
}

/**
 * Somebody else in the conference. His id serves as his display name too, and `tracks` stays empty
 * until the test puts something in.
 */
export class PlayedParticipant {
  isModerator = () => this.role === 'moderator';
  readonly tracks: PlayedRemoteTrack[] = [];

  constructor(
    private readonly id: string,
    readonly properties: Record<string, string | undefined> = {},
    private readonly role = 'participant',
  ) {}
  getId = () => this.id;
  getDisplayName = () => this.id;
  getProperty = (name: string) => this.properties[name];
  getSources = () => new Map();
  getTracks = () => this.tracks;
  isReplacing = () => false;
  isReplaced = () => false;
}

/**
 * The test drives it: `join` stays pending until `admit`, and others appear through `come` and
 * change through `announce`.
 */
export class PlayedConference extends ListenerBase {
  readonly tracks: PlayedTrack[] = [];
  readonly participants = new Map<string, PlayedParticipant>();
  /**
   * Assigned when `join` is called, so `admit` before that throws.
   */
  private enter!: () => void;

  constructor(readonly id: string) {
    super();
  }
  myUserId = () => 'us';
  setDisplayName() {}
  setLocalParticipantProperty = jest.fn();
  getParticipants = () => [...this.participants.values()];
  getParticipantById = (id: string) => this.participants.get(id);
  getLocalTracks = () => this.tracks;
  async addTrack(track: PlayedTrack) {
    // The track is listed and learns its conference, but no event tells of it.
    this.tracks.push(track);
    track.conference = this;
  }
  join = () => new Promise<void>(resolve => (this.enter = resolve));

  /** The room lets us in. */
  admit() {
    this.enter();
  }
  come(participant: PlayedParticipant) {
    // Entered before the event, so that a listener can already look the newcomer up by his id.
    this.participants.set(participant.getId(), participant);
    const { USER_JOINED } = VantroConferenceEvents;
    this.eventEmitter.emit(USER_JOINED, participant.getId(), participant);
  }
  announce(participant: PlayedParticipant, name: string, value?: string) {
    // Changed before the event, so `getProperty` and the event agree. Leaving out `value` takes
    // the property back. The old value is reported as undefined, whatever it was.
    participant.properties[name] = value;
    const { PARTICIPANT_PROPERTY_CHANGED } = VantroConferenceEvents;
    this.eventEmitter.emit(PARTICIPANT_PROPERTY_CHANGED, participant, name, undefined, value);
  }
  /** As the library does it: it takes leave of everybody while it leaves. */
  leave = jest.fn(async () => {
    // The order matters to listeners: first the channel closes, then a departure for each
    // participant, and last the conference itself. The participants stay in the map, so they can
    // still be looked up meanwhile.
    this.eventEmitter.emit(VantroConferenceEvents.DATA_CHANNEL_CLOSED);
    for (const [id, participant] of this.participants) {
      this.eventEmitter.emit(VantroConferenceEvents.USER_LEFT, id, participant);
    }
    // Puts the last event off by a microtask: whoever calls `leave` has its promise in hand before
    // CONFERENCE_LEFT comes.
    await undefined;
    this.eventEmitter.emit(VantroConferenceEvents.CONFERENCE_LEFT);
  });
}

export class PlayedConnection extends ListenerBase {
  isOpen = false;
  conference: PlayedConference | undefined;
  /** Holds up the end of the connection. */
  closing: Promise<unknown> | undefined;

  constructor(readonly options: { serviceUrl: string }) {
    super();
    connections.push(this);
  }
  /**
   * Only marks the connection as open; the event that it is established waits for `establish`.
   */
  connect() {
    this.isOpen = true;
  }
  initVantroConference(id: string) {
    // Keeps the latest conference for the test; a second call replaces the first one.
    return (this.conference = new PlayedConference(id));
  }
  async disconnect() {
    // `isOpen` stays true until `closing` settles. If it rejects, so does `disconnect`, and the
    // connection remains open.
    await this.closing;
    this.isOpen = false;
  }

  /** The service answers. */
  establish() {
    this.eventEmitter.emit(VantroConnectionEvents.CONNECTION_ESTABLISHED);
  }
}

export const createConnection = (_appId: unknown, _token: unknown, options: never) =>
  new PlayedConnection(options);

/**
 * Gives one track per device, in the order asked for. Being a mock, it lets a test refuse a device
 * or check what was requested.
 */
export const createLocalTracks = jest.fn(async ({ devices }: { devices: string[] }) =>
  devices.map(device => new PlayedTrack(device)),
);

export const initLib = () => undefined;
export const setNetworkInfo = jest.fn();

/**
 * Holds the log transports that were registered, so a test can reach them; `removeGlobalTransport`
 * takes none out.
 */
export const transports = new Set<LogTransport>();
export const addGlobalTransport = (transport: LogTransport) => transports.add(transport);
export const removeGlobalTransport = () => undefined;
export const setGlobalOptions = () => undefined;
export const setLogLevel = () => undefined;
export const setLogLevelById = () => undefined;
export const getLogger = () => ({ warn: () => undefined });
