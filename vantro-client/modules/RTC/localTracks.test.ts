/*
 * Runs local tracks from `RTCService` against a fake media engine and one mocked conference.
 * `FakeTrack.live` is the shared state: creating a track adds it, stopping it takes it out, and
 * `openDevices` reads the list to show what is still held open. Each test opens a track, attaches
 * the conference, then mutes, switches or disposes it.
 */
import type { VantroConference } from '../../VantroConference';
import { VantroTrackEvents } from '../../events';
import { browser } from '../util/EngineCapabilities';
import { RTCService } from './RTCService';

/** Enough of the media engine to tell which devices are open. */
class FakeTrack extends EventTarget {
  static live: FakeTrack[] = [];
  enabled = true;
  readonly id: string;

  constructor(readonly kind: string) {
    super();
    // A reopened camera gets another engine id, which makes the later check that `getId()` stays
    // the same meaningful.
    this.id = `${kind}-${Math.random()}`;
    FakeTrack.live.push(this);
  }

  /**
   * Derived from the list, so a stopped track also makes `isReceivingData()` false.
   */
  get readyState() {
    return FakeTrack.live.includes(this) ? 'live' : 'ended';
  }

  getSettings() {
    return this.kind === 'video' ? { width: 1280, height: 720 } : {};
  }

  stop() {
    FakeTrack.live = FakeTrack.live.filter(track => track !== this);
  }
}

class FakeStream {
  constructor(private tracks: FakeTrack[]) {}
  getTracks = () => this.tracks;
  getAudioTracks = () => this.tracks.filter(({ kind }) => kind === 'audio');
  getVideoTracks = () => this.tracks.filter(({ kind }) => kind === 'video');
  addTrack = (track: FakeTrack) => this.tracks.push(track);
  removeTrack = (track: FakeTrack) => {
    this.tracks = this.tracks.filter(other => other !== track);
  };
}

const getUserMedia = async ({ audio, video }: MediaStreamConstraints) =>
  new FakeStream([
    ...(audio ? [new FakeTrack('audio')] : []),
    ...(video ? [new FakeTrack('video')] : []),
  ]);
const openDevices = () => FakeTrack.live.map(({ kind }) => kind);

const conference = {
  _addLocalTrackToPc: jest.fn(),
  _removeLocalTrackFromPc: jest.fn(),
  _setTrackMuteStatus: jest.fn().mockReturnValue(true),
  removeTrack: jest.fn().mockResolvedValue(undefined),
  onLocalTrackRemoved: jest.fn(),
  room: { sendPresence: jest.fn() },
};

beforeEach(() => {
  jest.spyOn(browser, 'doesVideoMuteByStreamRemove').mockReturnValue(true);
  FakeTrack.live = [];
  // Forgets the calls but keeps the configured return values, so `_setTrackMuteStatus` still
  // answers true.
  jest.clearAllMocks();
  Object.assign(globalThis, { MediaStream: FakeStream });
  // Has to be configurable, or the second test could not define it again. The fresh mock also
  // drops a rejection set by an earlier test.
  Object.defineProperty(globalThis, 'navigator', {
    configurable: true,
    value: { mediaDevices: { getUserMedia: jest.fn(getUserMedia) } },
  });
});

async function openTrack(device: string) {
  const [track] = await RTCService.obtainAudioAndVideoPermissions({ devices: [device] });
  track!.setConference(conference as unknown as VantroConference);
  return track!;
}

// In the second row muting only sets `enabled` to false, so the camera stays in the list.
test.each([
  ['a browser closes a muted camera', true, []],
  ['the phone’s engine closes it by itself', false, ['video']],
])('%s', async (_what, isRemoved, openWhileMuted) => {
  jest.spyOn(browser, 'doesVideoMuteByStreamRemove').mockReturnValue(isRemoved);
  const track = await openTrack('video');
  const id = track.getId();
  const onMuteChanged = jest.fn();
  track.on(VantroTrackEvents.TRACK_MUTE_CHANGED, onMuteChanged);

  await track.mute();
  expect(openDevices()).toEqual(openWhileMuted);
  expect(conference._setTrackMuteStatus).toHaveBeenLastCalledWith('video', track, true);

  // Two quick presses end as the last one says.
  await Promise.all([track.unmute(), track.mute(), track.unmute()]);
  expect(openDevices()).toEqual(['video']);
  expect(track.isMuted()).toBe(false);
  expect(track.isReceivingData()).toBe(true);
  expect(track.getId()).toBe(id);
  // One event for the first mute and three for the queued calls. Each step starts after the one
  // before it has finished, so none finds the state already as wanted and returns early.
  expect(onMuteChanged).toHaveBeenCalledTimes(4);
});

test('the other camera is as muted as the one before it', async () => {
  // With removal on, a muted camera has no track and `switchCamera` would only note the facing
  // mode. Here the track stays, so a new one is captured and must take over the muted state.
  jest.spyOn(browser, 'doesVideoMuteByStreamRemove').mockReturnValue(false);
  const track = await openTrack('video');
  await track.mute();
  await track.switchCamera();
  expect(track.getTrack()!.enabled).toBe(false);
});

test('a camera that can’t be opened again stays muted', async () => {
  const track = await openTrack('video');
  await track.mute();
  // Set after the camera was first opened, so only the capture during `unmute` fails. The muted
  // flag changes after capturing, which is why it is still true below.
  jest.mocked(navigator.mediaDevices.getUserMedia).mockRejectedValue({ name: 'NotAllowedError' });
  await expect(track.unmute()).rejects.toMatchObject({ name: 'gum.permission_denied' });
  expect(track.isMuted()).toBe(true);
});

test('a disposed track has left the conference and given its device back', async () => {
  const track = await openTrack('audio');
  const release = jest.fn();
  Object.assign(track.getTrack()!, { release });
  // Cleanup runs in a `finally`, so the device is given back although leaving fails, and the
  // caller still gets the error.
  conference.removeTrack.mockRejectedValueOnce(new Error('no session'));
  await expect(track.dispose()).rejects.toThrow('no session');
  expect(openDevices()).toEqual([]);
  expect(release).toHaveBeenCalled();
  expect(conference.onLocalTrackRemoved).toHaveBeenCalledWith(track);
  expect(track.disposed).toBe(true);
  // The failed dispose doesn't block the queue: this step still gets its turn and is turned down
  // by the disposed check.
  await expect(track.mute()).rejects.toMatchObject({ name: 'track.track_is_disposed' });
});
