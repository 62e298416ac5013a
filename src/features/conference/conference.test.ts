/*
 * Tests the conference feature through a real container and store, with a scripted engine in place
 * of the real one. `open` builds them and `join` also enters the conference; a test then emits
 * engine events through `Meeting` and looks at selectors, notices and sounds. Timers are faked, so
 * a test has to advance the time before delayed or asynchronous reactions show.
 */
import { AppState } from 'react-native';
import { createContainer } from '../../createContainer';
import { createStore } from '../../createStore';
import { initTranslations } from '../../localization';
import { MeldoApi } from '../../shared/api';
import { NotificationChannel } from '../../shared/notices';
import { SentryLogger } from '../../shared/reporting';
import { MeldoRtk, MeldoRtkConferenceError } from '../../shared/rtk';
import type {
  ConferenceEvents,
  MeldoRtkJoinCallbacks,
  MeldoRtkRemoteParticipant,
  MeldoRtkRemoteTrack,
  RemoteParticipantEvents,
  RemoteTrackEvents,
} from '../../shared/rtk';
import { SoundPlayer } from '../../shared/sounds';
import { Deferred, TypedEventEmitter, createAbortError } from '../../shared/utilities';
import * as conference from '.';
import {
  conferenceStateSelector,
  isConferenceAbortError,
  joinConference,
  leaveConference,
  localParticipantRaisedHandSelector,
  raisedHandsCountSelector,
  remoteCameraParticipantIdsSelector,
  remoteParticipantIsAudioMutedSelector,
  remoteParticipantRaisedHandOrderSelector,
  remoteParticipantScreenShareTrackSelector,
  sortedRemoteParticipantIdsSelector,
  toggleRaiseHand,
} from '.';
import { conferenceSliceInitialState, maskConference } from './slice';

jest.mock('../../shared/platform/backgroundTimers', () => ({
  backgroundTimers: {
    // The wrapper looks up `setTimeout` at each call and so finds the fake one. A direct reference
    // would keep the function that was there when the mock was made.
    setTimeout: (callback: () => void, ms: number) => setTimeout(callback, ms),
    clearTimeout: (timer: NodeJS.Timeout) => clearTimeout(timer),
  },
}));

// The expected notices are translated texts, so the translations must be loaded first.
beforeAll(() => initTranslations());
beforeEach(() => {
  AppState.currentState = 'active';
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

type Person = MeldoRtkRemoteParticipant;

const person = (id: string, fields: Partial<Person> = {}): Person => ({
  id,
  displayName: id,
  raisedHand: false,
  isLocalRecorder: false,
  connectionStatus: 'active',
  screenShareDrawAccess: 'off',
  ...fields,
});

/**
 * The track id follows from the participant, so two calls for 'Ana' describe the same track unless
 * `trackId` is given. The cast allows for the fields that are left out.
 */
const camera = (participantId: string, fields: Partial<MeldoRtkRemoteTrack> = {}) =>
  ({
    trackId: `${participantId}-camera`,
    participantId,
    mediaType: 'video',
    videoType: 'camera',
    muted: false,
    ...fields,
  }) as MeldoRtkRemoteTrack;

/**
 * Built on `camera`, so it keeps the video type 'camera'; the media type alone makes it a sound
 * track.
 */
const microphone = (participantId: string, fields: Partial<MeldoRtkRemoteTrack> = {}) =>
  camera(participantId, { trackId: `${participantId}-sound`, mediaType: 'audio', ...fields });

/** The engine: the test says who is there and what happens. */
class Meeting extends TypedEventEmitter<
  ConferenceEvents & RemoteParticipantEvents & RemoteTrackEvents
> {
  /**
   * The people and tracks already there. A test fills these lists before it joins.
   */
  readonly people: Person[] = [];
  readonly tracks: MeldoRtkRemoteTrack[] = [];
  /**
   * The arguments of each `setRaisedHand` call: whether it is up, its order number and the
   * service's time.
   */
  readonly hands: unknown[][] = [];
  /** The next join waits for it. */
  door: Promise<string> = Promise.resolve('us');

  /**
   * These members are arrow functions in fields, not methods, for two reasons. `Object.assign` in
   * `open` copies own properties only, and `this` must remain the meeting after the copy, so that
   * a door set later by a test is the one that counts.
   */
  joinConference = (_args: unknown, callbacks: MeldoRtkJoinCallbacks) => {
    callbacks.onConnectionEstablished();
    return this.door;
  };
  /**
   * Emits nothing; a test that needs the 'conference.left' event emits it itself.
   */
  leaveConference = async () => {};
  getRemoteParticipants = () => this.people;
  getRemoteTracks = () => this.tracks;
  setRaisedHand = (...hand: unknown[]) => this.hands.push(hand);
  /**
   * Bound to the meeting, so that listeners added through the container's engine hear what the
   * test emits here.
   */
  addConferenceEventListener = this.addEventListener.bind(this);
  addRemoteParticipantEventListener = this.addEventListener.bind(this);
  addRemoteTrackEventListener = this.addEventListener.bind(this);

  /**
   * `isReplacing` belongs to the event, so it is taken out before the rest becomes fields of the
   * person.
   */
  enter = (
    id: string,
    { isReplacing = false, ...fields }: Partial<Person & { isReplacing: boolean }> = {},
  ) => this.emit('remoteParticipant.joined', { participant: person(id, fields), isReplacing });
  change = (id: string, fields: Partial<Person>) =>
    this.emit('remoteParticipant.updated', { participant: person(id, fields) });
  go = (participantId: string, isReplaced = false) =>
    this.emit('remoteParticipant.left', { participantId, isReplaced });
  speak = (participantId: string) =>
    this.emit('conference.dominantSpeakerChanged', { participantId });
}

const main = { conferenceId: 'main', roomName: 'demo', participant: {} };

function open(...names: string[]) {
  const container = createContainer();
  const [store] = createStore(container);
  const meeting = new Meeting();
  meeting.people.push(...names.map(name => person(name)));
  // Overwrites the members on the container's own instance, so code that asks for `MeldoRtk` gets
  // the scripted ones.
  Object.assign(container.get(MeldoRtk), meeting);
  const sounds: string[] = [];
  // Writes down the name and returns true, since `push` gives the new length.
  container.get(SoundPlayer).play = name => sounds.push(name) > 0;
  const channel = container.get(NotificationChannel);
  return {
    ...store,
    meeting,
    sounds,
    getDependency: container.get,
    join: () => store.dispatch(joinConference(main)),
    // Puts each notice into one line of title, description and kind of picture, such as 'Joined
    // the meeting, Ana, avatar'.
    notices: () =>
      channel
        .getSnapshot()
        .map(({ content, media }) =>
          [content?.title, content?.description, media?.kind].join(', '),
        ),
  };
}

async function join(...names: string[]) {
  const run = open(...names);
  await run.join();
  return run;
}

type Step = (meeting: Meeting) => void;
/**
 * The case of the thirtieth uses 28 of these 29 names. With us that makes 29 people, Ana is the
 * 30th and Ben the 31st.
 */
const crowd = Array.from({ length: 29 }, (_, index) => `guest-${index}`);

// The columns are the name of the case, who is there before us, the steps, the sounds expected and
// the notices expected.
test.each<[string, string[], Step[], string[], string[]]>([
  ['in a meeting of one it is quiet', [], [], [], []],
  ['who finds two people there hears one sound', ['Ana', 'Ben'], [], ['participantJoined'], []],
  [
    'one who comes has a name',
    [],
    [({ enter }) => enter('Ana')],
    ['participantJoined'],
    ['Joined the meeting, Ana, avatar'],
  ],
  [
    'three who come together share a sound and a notice',
    [],
    [({ enter }) => enter('Ana'), ({ enter }) => enter('Ben'), ({ enter }) => enter('Cleo')],
    ['participantJoined'],
    ['Joined the meeting, 3 participants, icon'],
  ],
  [
    'one who goes still has a name',
    ['Ana'],
    [({ go }) => go('Ana')],
    ['participantJoined', 'participantLeft'],
    ['Left the meeting, Ana, avatar'],
  ],
  [
    'a line that breaks and comes back is no news',
    ['Ana'],
    [({ enter }) => enter('Ana again', { isReplacing: true }), ({ go }) => go('Ana', true)],
    ['participantJoined'],
    [],
  ],
  [
    'the thirtieth is announced, the next one only heard',
    crowd.slice(1),
    [({ enter }) => enter('Ana'), ({ enter }) => enter('Ben')],
    ['participantJoined'],
    ['Joined the meeting, Ana, avatar'],
  ],
  [
    'one who is sent away',
    ['Ana'],
    [
      meeting =>
        meeting.emit('conference.participantKicked', { kickedId: 'Ana', isReplaced: false }),
    ],
    ['participantJoined'],
    ['Removed from the meeting, Ana, icon'],
  ],
])('%s', async (_name, present, steps, heard, read) => {
  const { meeting, notices, sounds } = await join(...present);
  for (const step of steps) {
    // Steps are a second apart. Three arrivals after 1000, 2000 and 3000 ms must still share one
    // sound.
    await jest.advanceTimersByTimeAsync(1000);
    step(meeting);
  }
  expect(notices()).toEqual(read);
  // Notices are checked right after the last step, while the sounds get another 1500 ms to be
  // played.
  await jest.advanceTimersByTimeAsync(1500);
  expect(sounds).toEqual(heard);
});

test('who comes after a notice has gone gets one of his own', async () => {
  const { meeting, notices } = await join();
  meeting.enter('Ana');
  // Long enough for Ana's notice to go, so Ben's must name him alone and not count two
  // participants.
  await jest.advanceTimersByTimeAsync(5000);
  expect(notices()).toEqual([]);
  meeting.enter('Ben');
  expect(notices()).toEqual(['Joined the meeting, Ben, avatar']);
});

test('a raised hand is announced; one that goes down only corrects the notice', async () => {
  const { meeting, notices } = await join('Ana', 'Ben');
  meeting.change('Ana', { raisedHand: true });
  expect(notices()).toEqual(['Hand raised, Ana, icon']);
  meeting.change('Ben', { raisedHand: true });
  expect(notices()).toEqual(['Hand raised, 2 participants, icon']);
  meeting.change('Ana', { raisedHand: false });
  expect(notices()).toEqual(['Hand raised, Ben, icon']);

  meeting.change('Ana', { raisedHand: true });
  await jest.advanceTimersByTimeAsync(5000);
  // The notice has gone by now, and a hand that goes down must not bring up a new one.
  meeting.change('Ana', { raisedHand: false });
  expect(notices()).toEqual([]);
  meeting.change('Ana', { raisedHand: true });
  // Ana's raised hand has just been announced. Her leaving must take that notice away too, so that
  // only the two departures remain.
  meeting.go('Ana');
  meeting.go('Ben');
  expect(notices()).toEqual(['Left the meeting, 2 participants, icon']);
});

test('hands have their turn by the time of the service, then by their numbers', async () => {
  const { dispatch, getDependency, getState, meeting } = await join('Ana', 'Ben', 'Cleo', 'Dan');
  const { time } = getDependency(MeldoApi);
  const fetchServerTime = jest.spyOn(time, 'fetchServerTime');
  // Ben has a number but no time; Dan has both. Dan therefore goes first, although his number is
  // higher.
  meeting.change('Ben', { raisedHand: true, raisedHandOrder: 7 });
  meeting.change('Dan', { raisedHand: true, raisedHandOrder: 9, raisedHandTimestamp: 2000 });

  // Without an answer our hand gets only a number: the highest one so far is 9, so it is 10.
  fetchServerTime.mockRejectedValueOnce(new Error('offline'));
  await dispatch(toggleRaiseHand(true));
  expect(meeting.hands).toEqual([[true, 10, undefined]]);
  const turns = () =>
    ['Ana', 'Ben', 'Dan', 'us'].map(id => remoteParticipantRaisedHandOrderSelector(getState(), id));
  // Dan has a time and is first, Ben follows with 7, and we come third with 10. Ana has no hand up
  // and so no turn.
  expect(turns()).toEqual([undefined, 2, 1, 3]);
  // Raised hands lead in their turn, the others follow, and we are not in this list ourselves.
  expect(sortedRemoteParticipantIdsSelector(getState())).toEqual(['Dan', 'Ben', 'Ana', 'Cleo']);

  // Our time of 1000 is before Dan's 2000, which moves us from third place to first.
  fetchServerTime.mockResolvedValueOnce({ serverTimestamp: 1000 });
  await dispatch(toggleRaiseHand(true));
  expect(turns()).toEqual([undefined, 3, 2, 1]);

  // Whoever speaks has had the turn.
  meeting.speak('us');
  // Advancing by nothing still lets the pending promises run, and with them the reaction to the
  // speaker.
  await jest.advanceTimersByTimeAsync(0);
  expect(meeting.hands.at(-1)).toEqual([false, undefined, undefined]);
  // Ben's and Dan's hands are still up.
  expect(raisedHandsCountSelector(getState())).toBe(2);
  // Our hand is down already, so neither speaking nor being lowered by somebody else may send
  // anything. The three calls are the two raises and the one lowering.
  meeting.speak('us');
  meeting.emit('conference.localHandLoweredByRemote');
  await jest.advanceTimersByTimeAsync(0);
  expect(meeting.hands).toHaveLength(3);
});

test('a hand doesn’t wait for a service that gives no answer', async () => {
  const { dispatch, getDependency, getState, meeting } = await join();
  const { time } = getDependency(MeldoApi);
  // This promise never settles, so only the timeout can end the wait.
  jest.spyOn(time, 'fetchServerTime').mockReturnValue(new Promise(() => undefined));
  // Not awaited: the thunk cannot finish until the next line moves the clock by the five seconds
  // of the timeout.
  void dispatch(toggleRaiseHand(true));
  await jest.advanceTimersByTimeAsync(5000);
  // Nobody else has a hand up, so the number is 1, and there is no time.
  expect(meeting.hands).toEqual([[true, 1, undefined]]);
  expect(localParticipantRaisedHandSelector(getState())).toBe(true);
});

test('a hand on its way up when the conference ends is down in the next one', async () => {
  const { dispatch, getDependency, getState, join: joinAgain } = await join();
  // Holds the answer back until we have left, so that the raise finishes between two conferences.
  const answer = new Deferred<{ serverTimestamp: number }>();
  jest.spyOn(getDependency(MeldoApi).time, 'fetchServerTime').mockReturnValue(answer.unwrap());
  const raising = dispatch(toggleRaiseHand(true));
  await dispatch(leaveConference());
  answer.resolve({ serverTimestamp: 1000 });
  await raising;
  // Joining again must not bring back the hand whose thunk succeeded after the end.
  await joinAgain();
  expect(localParticipantRaisedHandSelector(getState())).toBe(false);
});

test('a join that was given up neither fails nor ends the next one of the same room', async () => {
  const { getState, join: joinAgain, meeting } = open();
  const state = () => conferenceStateSelector(getState());
  // This door never opens. The first join can end only through its abort.
  const firstDoor = new Deferred<string>();
  meeting.door = firstDoor.unwrap();
  const first = joinAgain();
  first.abort();
  const secondDoor = new Deferred<string>();
  meeting.door = secondDoor.unwrap();
  // Has the same conference id as the first, so the id cannot tell the two joins apart.
  const second = joinAgain();
  expect(isConferenceAbortError(await first.unwrap().catch(error => error))).toBe(true);
  // The first join has been rejected by now, and that must not touch the state of the second.
  expect(state()).toMatchObject({ type: 'connecting' });

  // A real failure of the current join does count.
  secondDoor.reject(new MeldoRtkConferenceError('conference.maxUsers'));
  await second;
  expect(state()).toMatchObject({ type: 'failed', state: { conferenceId: 'main' } });

  // Here the engine itself answers with an abort error, and no other join is running, so the state
  // goes back to idle and not to failed.
  meeting.door = Promise.reject(createAbortError());
  const third = joinAgain();
  third.abort();
  await third;
  expect(state()).toEqual({ type: 'idle' });
});

// The last column tells whether the failure is logged and heard as 'connectionLost'. A full or
// closed room is neither.
test.each<[code: string, type: string, isReported: boolean]>([
  ['conference.maxUsers', 'roomFull', false],
  ['conference.destroyed', 'destroyed', false],
  ['conference.iceFailed', 'connectionFailed', true],
])('after %s nothing is left of the conference but its failure', async (code, type, isReported) => {
  // Keeps the report from going out and counts the calls.
  const logError = jest.spyOn(SentryLogger, 'logError').mockImplementation();
  const { getState, meeting, notices, sounds } = await join('Ana');
  // Leaves something behind of each kind, a notice, a participant and a speaker, so that the check
  // below has something to find if the failure doesn't clear it.
  meeting.go('Ana');
  meeting.enter('Ben');
  meeting.speak('Ben');
  await jest.advanceTimersByTimeAsync(1500);
  // Empties the very array that the player writes to, after the earlier sounds have been played.
  // What is in it later comes from the failure.
  sounds.length = 0;

  const error = new MeldoRtkConferenceError(code);
  meeting.emit('conference.failed', { conferenceId: 'main', error });
  // Apart from the conference state, each field must be back at its initial value.
  expect(getState().conference).toMatchObject({
    ...conferenceSliceInitialState,
    conferenceState: { type: 'failed', state: { conferenceId: 'main', error: { type } } },
  });
  expect(notices()).toEqual([]);
  expect(sounds).toEqual(isReported ? ['connectionLost'] : []);
  expect(logError).toHaveBeenCalledTimes(isReported ? 1 : 0);
});

test('each event counts once, though we joined twice, and none after the end', async () => {
  const { getState, join: joinAgain, meeting, notices } = await join();
  const aMoment = () => jest.advanceTimersByTimeAsync(0);
  // The second join has the same engine, so listeners from the first one would hear each event as
  // well.
  await joinAgain().then(aMoment);
  meeting.enter('Ana');
  expect(notices()).toEqual(['Joined the meeting, Ana, avatar']);

  meeting.emit('conference.left');
  await aMoment();
  // Comes after the end and must leave no trace; `toEqual` would show a participant who was added.
  meeting.enter('Ben');
  expect(getState().conference).toEqual({
    ...conferenceSliceInitialState,
    conferenceState: { type: 'left' },
  });
});

test('among 49 people a change of speaker concerns two tiles', async () => {
  const names = Array.from({ length: 49 }, (_, index) => `guest-${index}`);
  const run = open(...names);
  // Filled before joining, so the tracks arrive as part of what is already there.
  run.meeting.tracks.push(...names.flatMap(name => [camera(name), microphone(name)]));
  await run.join();
  // With a hand up, the selectors for hands also have an answer that could change by mistake.
  run.meeting.change('guest-7', { raisedHand: true });

  // Left out because it answers for the whole meeting: it changes with each speaker, whichever
  // tile asks.
  const { dominantSpeakerIdSelector: _ofNoTile, ...selectors } = conference;
  // Asks each exported selector about each person. One that is added to the feature later is
  // tested without a change here, as long as its name ends in 'Selector'.
  const askForTiles = () =>
    names.map(name =>
      Object.entries(selectors)
        .filter(([key]) => key.endsWith('Selector'))
        .map(([, selector]) =>
          (selector as (state: unknown, id: string) => unknown)(run.getState(), name),
        ),
    );
  run.meeting.speak('guest-1');
  const before = askForTiles();
  run.meeting.speak('guest-2');
  const after = askForTiles();
  // Compares by identity, so a selector that builds an equal but new object counts as a change and
  // fails the test.
  const concerned = names.filter((_, tile) =>
    before[tile]!.some((answer, index) => answer !== after[tile]![index]),
  );
  // The one who stopped speaking and the one who started.
  expect(concerned).toEqual(['guest-1', 'guest-2']);

  const order = sortedRemoteParticipantIdsSelector(run.getState());
  run.meeting.change('guest-3', { displayName: 'Ana' });
  // A new name must neither move anybody nor produce a new array.
  expect(sortedRemoteParticipantIdsSelector(run.getState())).toBe(order);
});

test('a camera that becomes a shared screen changes its place, and the newest is the last', async () => {
  // Names that look like numbers are chosen on purpose. A plain object lists such keys first and
  // in rising order, so ids kept as its keys would come out as 100, 200, Ana.
  const { getState, meeting } = await join('Ana', '200', '100');
  for (const name of ['200', 'Ana', '100']) {
    meeting.emit('remoteTrack.added', { track: camera(name) });
  }
  expect(remoteCameraParticipantIdsSelector(getState())).toEqual(['200', 'Ana', '100']);

  // The same track id as the camera before, now with another video type.
  const screen = camera('200', { videoType: 'desktop' });
  meeting.emit('remoteTrack.updated', { track: screen });
  expect(remoteCameraParticipantIdsSelector(getState())).toEqual(['Ana', '100']);
  expect(remoteParticipantScreenShareTrackSelector(getState(), '200')).toEqual(screen);

  // The end of a camera that another one has replaced.
  meeting.emit('remoteTrack.added', { track: camera('Ana', { trackId: 'new' }) });
  // Carries the id of the old track. Removing by participant alone would take away the new camera,
  // which has just moved Ana to the end.
  meeting.emit('remoteTrack.removed', { track: camera('Ana') });
  expect(remoteCameraParticipantIdsSelector(getState())).toEqual(['100', 'Ana']);
});

test('a microphone is off unless one of a participant’s tracks is on', async () => {
  const { getState, meeting } = await join('Ana');
  const isMuted = () => remoteParticipantIsAudioMutedSelector(getState(), 'Ana');
  // Somebody without a sound track counts as muted.
  expect(isMuted()).toBe(true);
  const second = microphone('Ana', { trackId: 'second' });
  meeting.emit('remoteTrack.added', { track: microphone('Ana', { muted: true }) });
  // One track is muted and one is on, which is enough for the microphone to count as on.
  meeting.emit('remoteTrack.added', { track: second });
  expect(isMuted()).toBe(false);
  // Only the muted track remains.
  meeting.emit('remoteTrack.removed', { track: second });
  expect(isMuted()).toBe(true);
});

test('a crash report tells who is there by id only', async () => {
  const { getState, meeting } = await join('Ana');
  meeting.emit('remoteTrack.added', { track: camera('Ana', { streamURL: 'secret' }) });
  // From here on the name 'Ana' occurs only in ids, so finding it in the report shows that the ids
  // are kept.
  meeting.change('Ana', { displayName: 'secret' });
  const reported = JSON.stringify(maskConference(getState().conference));
  expect(reported).toContain('Ana');
  expect(reported).not.toContain('secret');
});
