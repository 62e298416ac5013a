/*
 * Drives the engine against a played library, in which the test decides when a connection stands,
 * when a conference lets us in and when a device opens. Each test gets a new engine and an emptied
 * list of connections; what the engine tells is gathered in `told`, so that order can be compared.
 * The steps of a join run asynchronously, so `delay(0)` stands between them: without it the
 * connection or conference that a test wants to act on may not exist yet.
 */
import { waitFor } from '@testing-library/react-native';
import {
  VantroConferenceEvents,
  VantroConnectionErrors,
  VantroConnectionEvents,
} from '../../../vantro-client';
import {
  PlayedParticipant,
  PlayedRemoteTrack,
  PlayedTrack,
  connections,
  createLocalTracks,
} from '../../testing/playedLibrary';
import { Deferred, delay } from '../utilities';
import { MeldoRtk } from '.';
import type { MeldoRtkJoinArgs } from '.';

let engine: MeldoRtk;
/** What the engine told, in order; with `callbacks` also how far a join came. */
let told: unknown[];

/**
 * Writes to the same list as the event listeners, so a complete join reads 'established',
 * 'joining', 'joined'.
 */
const callbacks = {
  onConnectionEstablished: () => told.push('established'),
  onJoinInProgress: () => told.push('joining'),
};

const argsFor = (conferenceId: string): MeldoRtkJoinArgs => ({
  conferenceId,
  roomName: 'demo',
  participant: { displayName: 'Anna' },
});

beforeEach(async () => {
  // The played library adds to this very array, so it is emptied and not replaced.
  connections.length = 0;
  told = [];
  engine = new MeldoRtk('https://meldo.test', 'token', {
    getStatus: () => 'online',
    subscribe: () => () => undefined,
  });
  await engine.init();
  for (const event of ['joined', 'left', 'kicked', 'failed', 'dataChannelClosed'] as const) {
    engine.addConferenceEventListener(`conference.${event}`, () => told.push(event));
  }
  // Has its own word, to tell a participant's leaving from our own 'left'.
  engine.addRemoteParticipantEventListener('remoteParticipant.left', () => told.push('away'));
});

afterEach(() => engine.dispose());

function join(conferenceId = 'main') {
  const abort = new AbortController();
  const joined = engine.joinConference(argsFor(conferenceId), callbacks, abort.signal);
  // Keeps a join that a test abandons from counting as an unhandled rejection. Whoever awaits
  // `joined` still gets the error.
  joined.catch(() => undefined);
  return { joined, abort: () => abort.abort() };
}

const latest = () => connections.at(-1)!;
const openConnections = () => connections.filter(({ isOpen }) => isOpen);

/**
 * Takes a join through its stages: the first pause lets the connection open, the second lets the
 * conference be created and asked for entry. Returns the played conference, for the test to act
 * on.
 */
async function joinCompletely(conferenceId?: string) {
  const { joined } = join(conferenceId);
  await delay(0);
  latest().establish();
  await delay(0);
  latest().conference!.admit();
  expect(await joined).toBe('us');
  return latest().conference!;
}

const stages = {
  'before signalling stands': () => undefined,
  'while the conference lets us in': () => latest().establish(),
};

// Two stages times three ways to give up make six tests.
describe.each(Object.entries(stages))('a join that is given up %s', (_name, advance) => {
  test.each([
    ['aborted', ({ abort }: ReturnType<typeof join>) => abort()],
    ['left', () => void engine.leaveConference()],
    ['overtaken', () => void join('hall')],
  ])('and %s closes what it opened and calls nobody any more', async (_way, giveUp) => {
    const attempt = join();
    await delay(0);
    const connection = latest();
    advance();
    await delay(0);
    // At the second stage the callbacks have already told something, so the comparison is with
    // this copy and not with an empty list.
    const before = [...told];

    giveUp(attempt);
    // The service's answers come too late here and must not revive the join. At the first stage
    // there is no conference yet, hence the optional call.
    connection.establish();
    connection.conference?.admit();
    await expect(attempt.joined).rejects.toThrow('Aborted');
    expect(connection.isOpen).toBe(false);
    if (connection.conference) expect(connection.conference.leave).toHaveBeenCalled();
    await delay(0);
    expect(told).toEqual(before);
  });
});

test('a conference begins only when the one before it has ended, however many were asked for', async () => {
  await joinCompletely();
  const closing = new Deferred();
  // Holds the first connection's closing open until the test resolves it.
  latest().closing = closing.unwrap();
  const left = engine.leaveConference();
  // Even the aborted join has to wait: a session's end includes the end of the one before it, so
  // 'hall-2' can't slip past 'main' by way of 'hall-1'.
  join('hall-1').abort();
  join('hall-2');
  await delay(0);
  // Still the connection of 'main' alone, as neither hall may open one yet.
  expect(connections).toHaveLength(1);

  closing.resolve();
  await left;
  await delay(0);
  expect(openConnections().map(({ options }) => options.serviceUrl)).toEqual([
    expect.stringContaining('room=hall-2'),
  ]);
});

test('our own leave is told once, when it is over, and without farewells', async () => {
  const conference = await joinCompletely();
  conference.come(new PlayedParticipant('ben'));
  await engine.leaveConference();
  // The leave has fulfilled, but 'left' comes a moment later. There is no 'away' for Ben either,
  // although he was in the conference.
  expect(told).toEqual(['established', 'joining', 'joined']);
  await delay(0);
  expect(told.slice(3)).toEqual(['left']);
  expect(engine.getRemoteParticipants()).toEqual([]);
});

test.each([
  [
    'a kick',
    'kicked',
    () => {
      // Started without waiting, so the kick follows in the same turn. A session that has already
      // ended passes no kick on.
      const { conference } = latest();
      // The library leaves first.
      void conference!.leave();
      conference!.eventEmitter.emit(VantroConferenceEvents.KICKED, new PlayedParticipant('ben'));
    },
  ],
  [
    'a lost connection',
    'failed',
    () => {
      // After the join this goes to `onFailed` and then ends the session; during the join the same
      // event would reject it instead.
      const { CONNECTION_DROPPED_ERROR } = VantroConnectionErrors;
      latest().eventEmitter.emit(
        VantroConnectionEvents.CONNECTION_FAILED,
        CONNECTION_DROPPED_ERROR,
      );
    },
  ],
])('%s is told before the end that it brings', async (_name, event, happen) => {
  await joinCompletely();
  happen();
  // The first three entries belong to the join. 'left' follows only after closing, so it is waited
  // for.
  await waitFor(() => expect(told.slice(3)).toEqual([event, 'left']));
  expect(openConnections()).toEqual([]);
});

test('what is switched on while the join still runs gets into the conference', async () => {
  await engine.createLocalTracks({ deviceTypes: ['audio'] });
  const { joined } = join();
  await delay(0);
  // From here the tracks meet a session without a conference, which keeps them until there is one.
  // The screen is disposed of before that and skipped when the kept tracks are added, which leaves
  // 'audio' and 'video'.
  const [desktop] = await engine.createLocalTracks({ deviceTypes: ['desktop'] });
  await engine.createLocalTracks({ deviceTypes: ['video'] });
  await engine.disposeTrack(desktop!.trackId);
  latest().establish();
  await delay(0);
  const { conference } = latest();
  conference!.admit();
  await joined;
  expect(conference!.tracks.map(({ device }) => device)).toEqual(['audio', 'video']);
});

describe('a device', () => {
  // Starts to open a device and stops where the library would wait for permission, until `allow`
  // is called. This leaves room to change the engine or the track in between.
  const opening = async (options: Parameters<MeldoRtk['createLocalTracks']>[0]) => {
    const track = new PlayedTrack(options.deviceTypes[0]!);
    const allowed = new Deferred();
    createLocalTracks.mockImplementationOnce(async () => {
      await allowed.unwrap();
      return [track];
    });
    const created = engine.createLocalTracks(options);
    created.catch(() => undefined);
    await delay(0);
    return { track, created, allow: () => allowed.resolve() };
  };

  // Permission comes after the end here. The caller gets an empty list and no error, and the late
  // track is disposed of. In the second case `afterEach` disposes of the engine once more, so
  // `dispose` has to bear a second call.
  test.each([
    ['everything was released', () => engine.disposeLocalTracks()],
    ['the run is over', () => engine.dispose()],
  ])('that opens when %s goes off at once', async (_name, end) => {
    const { track, created, allow } = await opening({ deviceTypes: ['video'] });
    await end();
    allow();
    expect(await created).toEqual([]);
    expect(track.disposed).toBe(true);
  });

  test('that can’t be muted as it should be goes off', async () => {
    const { track, created, allow } = await opening({
      deviceTypes: ['audio'],
      mutedDeviceTypes: ['audio'],
    });
    track.mute = () => Promise.reject(new Error('stuck'));
    allow();
    await expect(created).rejects.toThrow('stuck');
    expect(track.disposed).toBe(true);
    // Null shows that the engine kept no microphone track after the failure.
    expect(await engine.muteTrack('audio')).toBeNull();
  });

  test('that the conference refuses goes off', async () => {
    const conference = await joinCompletely();
    // The session swallows a refusal only if it has ended or the track is disposed of. Neither
    // holds here, so the error reaches the caller.
    conference.addTrack = () => Promise.reject(new Error('refused'));
    const { track, created, allow } = await opening({ deviceTypes: ['desktop'] });
    allow();
    await expect(created).rejects.toThrow('refused');
    expect(track.disposed).toBe(true);
  });
});

test('only moderators and the service give orders', async () => {
  const orders: unknown[] = [];
  engine.addConferenceEventListener('conference.roomPinChanged', pin => orders.push(pin));
  engine.addConferenceEventListener('conference.localVideoMutedByRemote', ({ initiatorId }) =>
    orders.push(initiatorId),
  );
  const conference = await joinCompletely();
  const say = (sender: object, message: object) =>
    conference.eventEmitter.emit(VantroConferenceEvents.ENDPOINT_MESSAGE_RECEIVED, sender, message);
  const moderator = new PlayedParticipant('anna', {}, 'moderator');
  // Ben has no moderator role and achieves nothing. The moderator and 'focus' each get two of
  // three messages through, since a mute meant for somebody else isn't ours: four orders in all.
  for (const sender of [new PlayedParticipant('ben'), moderator, { getId: () => 'focus' }]) {
    say(sender, { type: 'pin-code-updated', pinCode: '1234' });
    say(sender, { type: 'video-mute', participant: 'us' });
    say(sender, { type: 'video-mute', participant: 'somebody else' });
  }
  expect(orders).toEqual([{ pinCode: '1234' }, 'anna', { pinCode: '1234' }, 'focus']);
});

test('the stage has one connection, which outlives the moves between conferences', async () => {
  const stage = argsFor('stage');
  const isStage = ({ options }: { options: { serviceUrl: string } }) =>
    options.serviceUrl.includes('room=stage');
  engine.connectStage(stage);
  // A repeated call for the same stage must not open a second connection.
  engine.connectStage(stage);
  await delay(0);
  const connection = latest();
  connection.establish();
  await delay(0);
  connection.conference!.admit();
  for (const conferenceId of ['main', 'hall']) {
    await joinCompletely(conferenceId);
    engine.connectStage(stage);
    await engine.leaveConference();
  }
  // Counts closed connections too, so a stage that was reopened during a move would show up.
  expect(connections.filter(isStage)).toEqual([connection]);
  expect(openConnections()).toEqual([connection]);
  await engine.disconnectStage();
  expect(openConnections()).toEqual([]);
});

test('the stage knows us by our latest id, also when we moved while it let us in', async () => {
  engine.connectStage(argsFor('stage'));
  await delay(0);
  // Kept now, because `latest` will mean the hall's connection after the next join.
  const stage = latest();
  stage.establish();
  await delay(0);
  await joinCompletely('hall');
  stage.conference!.admit();
  await delay(0);
  // The stage lets us in after the hall did, so the id from the hall has to be what it hears last.
  expect(stage.conference!.setLocalParticipantProperty.mock.lastCall).toEqual([
    'stage-info',
    '{"participantId":"us"}',
  ]);
});

test('who is silenced, or everybody is, is silent also after a move', async () => {
  const conference = await joinCompletely();
  // An empty `sChannel` already silences; the property has to be undefined for the voice to
  // return.
  const ben = new PlayedParticipant('ben', { sChannel: '' });
  // The voice arrives before its participant is known, so it plays at first and falls silent when
  // Ben comes.
  const voice = new PlayedRemoteTrack('ben', conference);
  conference.eventEmitter.emit(VantroConferenceEvents.TRACK_ADDED, voice);
  expect(voice.volume).toBe(1);
  conference.come(ben);
  expect(voice.volume).toBe(0);
  conference.announce(ben, 'sChannel', undefined);
  expect(voice.volume).toBe(1);

  engine.setRemoteAudioMuted(true);
  expect(voice.volume).toBe(0);
  await engine.leaveConference();
  const hall = await joinCompletely('hall');
  // No participant 'ben' has come to this hall, so the silence can stem only from the setting for
  // everybody, kept across the move.
  const next = new PlayedRemoteTrack('ben', hall);
  hall.eventEmitter.emit(VantroConferenceEvents.TRACK_ADDED, next);
  expect(next.volume).toBe(0);
  engine.setRemoteAudioMuted(false);
  expect(next.volume).toBe(1);
});

test('the cloud recorder is no participant, and known to whoever comes while it runs', async () => {
  const recorders: unknown[] = [];
  // The removal carries no data, so a word takes its place in the list.
  const keep = (event: object | void) => recorders.push(event ?? 'removed');
  engine.addRemoteParticipantEventListener('cloudRecorder.added', keep);
  engine.addRemoteParticipantEventListener('cloudRecorder.removed', keep);
  const user = JSON.stringify({ key: 'anna', firstName: 'Anna' });
  const recorder = { participantId: 'bot', userKey: 'anna', displayName: 'Anna' };

  const { joined } = join();
  await delay(0);
  latest().establish();
  await delay(0);
  const conference = latest().conference!;
  const bot = new PlayedParticipant('bot', { recorder: 'true', 'user-info': user });
  // The bot is there before we are let in, which is the case of somebody who comes while a
  // recording runs.
  conference.come(bot);
  conference.admit();
  await joined;
  expect(engine.getRemoteParticipants()).toEqual([]);
  expect(engine.getCloudRecorder()).toEqual(recorder);
  // Lets the news of the recorder arrive before the bot leaves.
  await delay(0);
  conference.eventEmitter.emit(VantroConferenceEvents.USER_LEFT, 'bot', bot);
  expect(recorders).toEqual([{ recorder }, 'removed']);
});
