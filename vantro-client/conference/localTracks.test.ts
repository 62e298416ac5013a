/*
 * Runs local tracks through a test conference, with and without media sessions, and checks what
 * the others would learn: source names, mute states and the video type sent to the bridge.
 * Failures are played by sessions whose methods reject, and the room's answers by mocks.
 */
import { VantroConferenceEvents as Events } from '../events';
import {
  createConference,
  createSession,
  createTrack,
  occupant,
  recordEvents,
} from '../testing/conference';

test('sources keep names of their own while others come and go', async () => {
  const conference = createConference();
  const camera = createTrack('video', 'camera');
  const screen = createTrack('video', 'desktop');
  await conference.addTrack(camera);
  await conference.addTrack(screen);
  // A camera and a screen may stand side by side, but a second camera is one video track of the
  // same kind too many.
  await expect(conference.addTrack(createTrack('video', 'camera'))).rejects.toThrow(
    'Cannot add second video track to the conference',
  );
  await conference.removeTrack(camera);
  const newCamera = createTrack('video', 'camera');
  await conference.addTrack(newCamera);

  const id = conference.myUserId();
  expect(screen.getSourceName()).toBe(`${id}-v1`);
  // The camera had index 0 and the screen 1. Removing the camera frees 0, and the new camera takes
  // that lowest free index instead of 2.
  expect(newCamera.getSourceName()).toBe(`${id}-v0`);
});

test('sources take the name that the room gives us', async () => {
  const conference = createConference();
  const room = conference.room!;
  const microphone = createTrack('audio');
  await conference.addTrack(microphone);
  // Stands for a room that lets us in under another name than the one we asked for, which makes
  // join() rename the sources.
  jest.spyOn(room, 'join').mockImplementation(async () => {
    room.myroomjid = occupant('1a2b3c4d');
  });
  await conference.join();
  expect(microphone.getSourceName()).toBe('1a2b3c4d-a0');
  // The microphone isn't muted, so its new name has to say so; the old name is the one that gets
  // marked as muted.
  expect(room.getFromPresence('SourceInfo')!.value).toContain('"1a2b3c4d-a0":{"muted":false}');
  expect(room.sendPresence).toHaveBeenCalled();
});

test('a track that no media session takes isn’t in the conference', async () => {
  const conference = createConference();
  await conference.addTrack(createTrack('video', 'camera'));
  // Set after the camera was added, so the refusal hits the screen alone.
  conference.vorlixJingleSession = createSession({
    addTracks: () => Promise.reject(new Error('not acceptable')),
  });
  const screen = createTrack('video', 'desktop');
  await expect(conference.addTrack(screen)).rejects.toThrow('not acceptable');
  // The sessions are asked before the track is set up, so a refusal leaves it out of the
  // conference.
  expect(conference.getLocalTracks()).not.toContain(screen);
});

test('a track that comes while the media session is replaced goes into the next one', async () => {
  const conference = createConference();
  const next = createSession();
  conference.vorlixJingleSession = createSession({
    async replaceTrack() {
      // The closed flag is what makes the error below harmless: the session has ended, and the
      // search for further sessions then finds the next one.
      this.closed = true;
      conference.vorlixJingleSession = next;
      throw new Error('closed');
    },
  });
  const camera = createTrack('video', 'camera');
  await conference.addTrack(camera);
  // The first track of its media type goes in as a replacement of nothing, hence the undefined.
  expect(next.replaceTrack).toHaveBeenCalledWith(undefined, camera);
  expect(conference.getLocalTracks()).toEqual([camera]);
});

test('a removed source is announced as muted', async () => {
  const conference = createConference();
  const microphone = createTrack('audio');
  await conference.addTrack(microphone);
  await conference.removeTrack(microphone);
  const sources = conference.room!.getFromPresence('SourceInfo')!.value as string;
  expect(JSON.parse(sources)).toEqual({ [`${conference.myUserId()}-a0`]: { muted: true } });
});

test('a moderator counts for his own mute and for no later one', async () => {
  const conference = createConference();
  conference.onMemberJoined(occupant('bbbbbbbb'), 'Ben', 'moderator', false);
  const ben = conference.getParticipantById('bbbbbbbb');
  const microphone = createTrack('audio');
  await conference.addTrack(microphone);
  const events = recordEvents(conference, Events.TRACK_MUTE_CHANGED);

  // Set by hand, as if Ben had just muted us from afar.
  conference.isMutedByFocus = true;
  conference.mutedByFocusActor = occupant('bbbbbbbb');
  await microphone.mute();
  await microphone.unmute();
  await microphone.mute();

  // Ben is named for the mute and for the unmute that ends it. The third change is our own, so it
  // has no actor.
  expect(events.map(([, , actor]) => actor)).toEqual([ben, ben, undefined]);
  const { muteParticipant, myroomjid } = conference.room!;
  // Three changes lead to a single call to the room, the one with false.
  expect(jest.mocked(muteParticipant).mock.calls).toEqual([[myroomjid, false, 'audio']]);
});

test.each([
  [undefined, 'desktop'],
  [5, 'desktop'],
  [30, 'desktop_high_fps'],
])('the bridge learns what a screen shared with %s pictures a second is', async (rate, type) => {
  const conference = createConference();
  // The first row skips this and so covers a conference where no rate was ever set.
  if (rate) expect(conference.setDesktopSharingFrameRate(rate)).toBe(true);
  const send = jest.spyOn(conference.rtc, 'sendSourceVideoType');
  await conference.addTrack(createTrack('video', 'desktop'));
  expect(send).toHaveBeenLastCalledWith(`${conference.myUserId()}-v0`, type);
});
