/*
 * Checks which devices are live after mutes, mode changes, screen shares and room policies. The
 * tests run the app's store with a fake engine, fake metrics and a fake app state tracker: actions
 * reach thunks and listeners, those call Devices, and its events come back as actions. Device
 * storage is shared between stores and emptied before each test, so a second start() within one
 * test acts like the next launch of the app.
 */
import type { UnknownAction } from '@reduxjs/toolkit';
import { createStore } from '../../createStore';
import { MeldoInputPolicyEnum } from '../../shared/api';
import { Container } from '../../shared/container';
import { AppStateTracker } from '../../shared/device';
import { MetricsService } from '../../shared/metrics';
import { deviceStorage } from '../../shared/platform';
import { MeldoRtk } from '../../shared/rtk';
import type { LocalTrackDeviceType, LocalTrackEvents, MeldoRtkLocalTrack } from '../../shared/rtk';
import { waitForRehydration } from '../../shared/store';
import type { AppDispatch } from '../../shared/store';
import { Deferred, Lock, TypedEventEmitter, withLock } from '../../shared/utilities';
import { setAppState } from '../app-lifecycle';
import { setAudioOnly } from '../audio-only';
import { setOnTheGo } from '../on-the-go';
import { roomReceived, setRoomLocalParticipantInfo } from '../room';
import {
  audioIsMutedSelector,
  deinitLocalTracks,
  initLocalTracks,
  muteLocalTrack,
  startScreenSharing,
  stopScreenSharing,
  switchCamera,
  unmuteLocalTrack,
} from '.';
import { cameraFacingModeSelector, preferredMediaStateSelector } from './selectors';

/** The phone's devices. A person answers a device's prompt at once, or when the test says so. */
class Devices {
  /**
   * A Map keeps the order of insertion, which is why live can be compared with ordered lists.
   * Replacing a track under the same key, as a mute does, keeps its place.
   */
  readonly tracks = new Map<LocalTrackDeviceType, MeldoRtkLocalTrack>();
  readonly prompts: Partial<Record<LocalTrackDeviceType, Deferred>> = {};
  readonly refused = new Set<LocalTrackDeviceType>();
  private readonly emitter = new TypedEventEmitter<LocalTrackEvents>();
  /**
   * Has to stand after emitter, since fields are set in the order they are written.
   */
  readonly addLocalTrackEventListener = this.emitter.addEventListener.bind(this.emitter);
  /**
   * Creation and muting share this lock, so a mute sent during an open prompt waits and then finds
   * the track that the prompt led to.
   */
  private readonly lock = new Lock();

  /** Those that hear or see somebody now. */
  get live() {
    return [...this.tracks].filter(([, { muted }]) => !muted).map(([deviceType]) => deviceType);
  }

  createLocalTracks({ deviceTypes, mutedDeviceTypes }: Record<string, LocalTrackDeviceType[]>) {
    const [deviceType] = deviceTypes!;
    return withLock(this.lock, async () => {
      await this.prompts[deviceType!]?.unwrap();
      if (this.refused.has(deviceType!)) throw new Error('Permission denied');
      if (this.tracks.has(deviceType!)) return [];
      const track = {
        trackId: `${deviceType}-${Math.random()}`,
        mediaType: deviceType === 'audio' ? 'audio' : 'video',
        videoType: { audio: null, video: 'camera', desktop: 'desktop' }[deviceType!],
        facingMode: deviceType === 'video' ? 'user' : null,
        muted: mutedDeviceTypes!.includes(deviceType!),
      } as MeldoRtkLocalTrack;
      this.tracks.set(deviceType!, track);
      return [track];
    });
  }

  muteTrack = (deviceType: LocalTrackDeviceType) => this.setMuted(deviceType, true);
  unmuteTrack = (deviceType: LocalTrackDeviceType) => this.setMuted(deviceType, false);

  async disposeTrack(trackId: string) {
    for (const [deviceType, track] of this.tracks) {
      if (track.trackId === trackId) this.tracks.delete(deviceType);
    }
  }

  async disposeLocalTracks() {
    this.tracks.clear();
  }

  switchCamera = async () => 'environment';

  /** With the system's own button. */
  endScreenShare = () => this.emitter.emit('localTrack.stopped', this.tracks.get('desktop')!);

  private setMuted(deviceType: LocalTrackDeviceType, muted: boolean) {
    return withLock(this.lock, async () => {
      const track = this.tracks.get(deviceType);
      // Null tells unmuteLocalTrack that there was nothing to unmute, so it goes on towards
      // opening the device; a returned track ends it there.
      if (!track) return null;
      this.tracks.set(deviceType, { ...track, muted });
      this.emitter.emit('localTrack.muteChanged', { trackId: track.trackId, muted });
      return track;
    });
  }
}

/**
 * setImmediate fires after the queued promise callbacks, chained ones included, have run, so work
 * without a real wait is done by then.
 */
const settle = () => new Promise(resolve => setImmediate(resolve));

async function start(anna: 'moderator' | 'participant' = 'participant') {
  const devices = new Devices();
  const metrics = { send: jest.fn() };
  const container = new Container();
  const tracker = { currentState: 'active', addEventListener() {} };
  container.bind(AppStateTracker, () => tracker as unknown as AppStateTracker);
  container.bind(MeldoRtk, () => devices as unknown as MeldoRtk);
  container.bind(MetricsService, () => metrics as unknown as MetricsService);
  const [store, persistor] = createStore(container);
  await waitForRehydration(persistor);
  store.dispatch(setRoomLocalParticipantInfo({ userKey: 'anna' }));
  const moderators = [{ key: anna === 'moderator' ? 'anna' : 'ben' }];
  const { None, Disabled } = MeldoInputPolicyEnum;
  const setPolicy = (...forbidden: ('audio' | 'video' | 'screenShare')[]) =>
    store.dispatch(
      roomReceived({
        roomName: 'demo',
        moderators,
        audioPolicy: forbidden.includes('audio') ? Disabled : None,
        videoPolicy: forbidden.includes('video') ? Disabled : None,
        screenSharePolicy: forbidden.includes('screenShare') ? Disabled : None,
      }),
    );
  setPolicy();
  return { ...store, persistor, devices, metrics, setPolicy };
}

/** One after the other, each with all that follows from it. */
async function perform(dispatch: AppDispatch, ...actions: object[]) {
  for (const action of actions) {
    dispatch(action as UnknownAction);
    await settle();
  }
}

const user = { source: 'user' } as const;
const camera = { mediaType: 'video', ...user } as const;
const microphone = { mediaType: 'audio', ...user } as const;
const away = setAppState('background');
const back = setAppState('active');

beforeEach(async () => {
  for (const key of await deviceStorage.getAllKeys()) await deviceStorage.removeItem(key);
});

// Each row gives a name, the actions after initLocalTracks and the types live at the end. In 'one
// of two modes ended' two modes hold the camera off; ending on-the-go leaves the audio-only
// reason, so the camera stays closed.
test.each<[string, object[], LocalTrackDeviceType[]]>([
  ['the meeting begins', [], ['audio', 'video']],
  ['the app is in the background', [away], ['audio']],
  ['the app came back', [away, back], ['audio', 'video']],
  ['eco mode ended in the background', [setAudioOnly(true), away, setAudioOnly(false)], ['audio']],
  ['one of two modes ended', [setAudioOnly(true), setOnTheGo(true), setOnTheGo(false)], ['audio']],
  ['the app came back after a mute', [muteLocalTrack(camera), away, back], ['audio']],
  ['the camera is wanted in the background', [away, unmuteLocalTrack(camera)], ['audio']],
  ['the screen is shared', [startScreenSharing()], ['audio', 'desktop']],
  [
    'the camera is wanted beside a shared screen',
    [startScreenSharing(), unmuteLocalTrack(camera)],
    ['audio', 'desktop'],
  ],
  ['the sharing ended', [startScreenSharing(), stopScreenSharing()], ['audio', 'video']],
  [
    'the sharing ended after a mute',
    [startScreenSharing(), muteLocalTrack(camera), stopScreenSharing()],
    ['audio'],
  ],
  ['the meeting was left, and the app came back', [away, deinitLocalTracks(), back], []],
])('what is live when %s', async (_name, actions, live) => {
  const { dispatch, devices } = await start();
  await perform(dispatch, initLocalTracks(), ...actions);
  expect(devices.live).toEqual(live);
});

describe('while the person still thinks about the microphone', () => {
  async function startWithPrompt() {
    const run = await start();
    // Held back before the devices are opened: audio comes first in initLocalTracks, so the camera
    // hasn't been asked for while this prompt is open.
    const prompt = (run.devices.prompts.audio = new Deferred());
    const created = run.dispatch(initLocalTracks());
    const allow = async () => {
      prompt.resolve();
      await created;
      await settle();
    };
    return { ...run, allow };
  }

  test('a camera that was muted stays closed', async () => {
    const { dispatch, devices, allow } = await startWithPrompt();
    // The mute changes the preference while audio still waits. The loop in createLocalTracks reads
    // the state anew before the camera, finds that video should be muted and skips it.
    dispatch(muteLocalTrack(camera));
    await allow();
    expect([...devices.tracks.keys()]).toEqual(['audio']);
  });

  test('a microphone that was muted is shown as it is', async () => {
    const { dispatch, getState, devices, allow } = await startWithPrompt();
    // The track was requested unmuted, and its mute event arrives while createLocalTracks still
    // runs, before the store knows the track. The thunk recorded that event, so its result says
    // muted: true over the track's own false.
    dispatch(muteLocalTrack(microphone));
    await allow();
    expect(devices.live).toEqual(['video']);
    expect(audioIsMutedSelector(getState())).toBe(true);
  });

  test('whoever leaves opens nothing more', async () => {
    const { dispatch, getState, devices, allow } = await startWithPrompt();
    dispatch(deinitLocalTracks());
    await allow();
    expect(devices.tracks.has('video')).toBe(false);
    expect(getState().conferenceLocalTracks.localTracks).toEqual([]);
  });
});

test('a device that failed is tried again only for the user', async () => {
  const { dispatch, devices } = await start();
  devices.refused.add('video');
  await dispatch(initLocalTracks());
  expect(devices.live).toEqual(['audio']);

  devices.refused.clear();
  // The return to the front asks for the camera without the user's word, and the earlier refusal
  // still counts, so it stays closed although opening would now succeed. The user's own unmute
  // below sets reasonIsUser, which passes over that record.
  await perform(dispatch, away, back);
  expect(devices.live).toEqual(['audio']);
  await perform(dispatch, unmuteLocalTrack(camera));
  expect(devices.live).toEqual(['audio', 'video']);
});

test('a screen that the person does not hand over leaves the camera on', async () => {
  const { dispatch, devices } = await start();
  await dispatch(initLocalTracks());
  devices.refused.add('desktop');
  await dispatch(startScreenSharing());
  expect(devices.live).toEqual(['audio', 'video']);
});

test('a sharing that the system ends brings the camera back, and is counted once', async () => {
  const { dispatch, devices, metrics } = await start();
  await dispatch(initLocalTracks());
  // An impatient finger.
  await Promise.all([dispatch(startScreenSharing()), dispatch(startScreenSharing())]);
  // The event carries the id of the desktop track, which matches the shared screen in the state,
  // so a listener dispatches stopScreenSharing and the camera is opened again. The metric follows
  // changes of state, so the double start counts as one.
  devices.endScreenShare();
  await settle();
  expect(devices.live).toEqual(['audio', 'video']);
  expect(metrics.send.mock.calls).toEqual([
    ['startScreenSharing', { kiosk: 'false', source: 'screen' }],
    ['stopScreenSharing'],
  ]);
});

// The columns are the role, the preferences at the end, the devices live at the end, and those
// live once sharing is forbidden; the last is read for the moderator alone. The participant loses
// the shared screen and gets the camera back, while the moderator keeps sharing.
test.each([
  ['participant', { audio: 'muted', video: 'muted' }, [], ['audio']],
  ['moderator', { audio: 'unmuted', video: 'unmuted' }, ['audio', 'video'], ['audio', 'desktop']],
] as const)('what the room forbids a %s', async (role, preferred, live, shared) => {
  const { dispatch, getState, devices, setPolicy } = await start(role);
  await dispatch(initLocalTracks());
  await dispatch(startScreenSharing());
  setPolicy('screenShare');
  await settle();
  expect(devices.live).toEqual(role === 'moderator' ? shared : ['audio', 'video']);

  await dispatch(stopScreenSharing());
  // Both policies change without a pause. The mutes from the first must outlast the second, so a
  // participant ends with no live device and both preferences muted.
  setPolicy('audio', 'video');
  // Whoever was muted turns on again without help.
  setPolicy();
  await settle();
  expect(devices.live).toEqual(live);
  expect(preferredMediaStateSelector(getState())).toEqual(preferred);
});

test('while the camera turns, the picture is already the other one', async () => {
  const { dispatch, getState, metrics } = await start();
  await dispatch(switchCamera());
  expect(metrics.send).not.toHaveBeenCalled();

  await dispatch(initLocalTracks());
  const switching = dispatch(switchCamera());
  // Read before the switch is awaited: the answer comes from pendingCameraFacingMode, as the track
  // was created with 'user'.
  expect(cameraFacingModeSelector(getState())).toBe('environment');
  await switching;
  expect(cameraFacingModeSelector(getState())).toBe('environment');
  expect(metrics.send.mock.calls).toEqual([['switch']]);
});

test("the user's choice outlives the meeting, that of one special join does not", async () => {
  const { dispatch, persistor, getState } = await start();
  // Both mutes show in the merged preference, but this one comes from a source other than the user
  // and isn't kept.
  await dispatch(muteLocalTrack({ mediaType: 'video', source: 'joinWithoutMedia' }));
  await dispatch(muteLocalTrack(microphone));
  expect(preferredMediaStateSelector(getState())).toEqual({ audio: 'muted', video: 'muted' });
  // Forces pending writes out, so that the second store finds the choice when it reads the
  // storage.
  await persistor.flush();

  const next = await start();
  await next.dispatch(initLocalTracks());
  expect(next.devices.live).toEqual(['video']);
});

// Rows hold raw storage text and the states expected from it. {"isMuted":1} is muted because a
// truthy value is enough; '{' fails to parse and 'null' has no isMuted, so both give unmuted.
test.each([
  ['nothing', {}, 'unmuted', 'unmuted'],
  ['one choice', { video: '{"isMuted":true}' }, 'unmuted', 'muted'],
  ['both', { audio: '{"isMuted":1}', video: '{"isMuted":false}' }, 'muted', 'unmuted'],
  ['what nobody can read', { audio: '{', video: 'null' }, 'unmuted', 'unmuted'],
])('an earlier version kept %s', async (_name, entries, audio, video) => {
  for (const [key, text] of Object.entries(entries)) await deviceStorage.setItem(key, text);
  const { getState } = await start();
  expect(preferredMediaStateSelector(getState())).toEqual({ audio, video });
});
