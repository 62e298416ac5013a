/*
 * Exercises the audio detections, the emitter and the choice of the dominant speaker on fake
 * timers and a fake audio graph. Samples go in through hear(), which calls the handler on the
 * processing node as a browser would, while a fake processor gives every frame the same score.
 * Whole conferences are used where the wiring between track, emitter and detection is what counts.
 */
import {
  DetectionEvents,
  VantroConferenceEvents as Events,
  RTCEvents,
  VantroTrackEvents,
} from '../../events';
import { createConference, createTrack, occupant } from '../../testing/conference';
import { RTCService } from '../RTC/RTCService';
import { browser } from '../util/EngineCapabilities';
import { setLogLevel } from '../util/logger';
import { NoAudioSignalDetection } from './NoAudioSignalDetection';
import { TrackVADEmitter } from './TrackVADEmitter';
import type { VADScore } from './TrackVADEmitter';
import { VADNoiseDetection } from './VADNoiseDetection';

jest.useFakeTimers();
beforeAll(() => setLogLevel('error'));

/** An audio graph of which only the processing node matters: the test is the microphone. */
class FakeAudioContext {
  /**
   * The node created last. It is static so that the tests can reach the one that the tested code
   * made for itself.
   */
  static node: { onaudioprocess?: ((event: unknown) => void) | null };
  createMediaStreamSource = () => ({ connect: () => {}, disconnect: () => {} });
  createScriptProcessor = () => {
    FakeAudioContext.node = { ...this.createMediaStreamSource(), onaudioprocess: null };
    return FakeAudioContext.node;
  };
  close = async () => {};
}
/**
 * A node must exist by now. If it has no handler, as after destroy(), the samples are dropped.
 */
const hear = (samples: ArrayLike<number>) =>
  FakeAudioContext.node.onaudioprocess?.({
    inputBuffer: { getChannelData: () => Float32Array.from(samples) },
  });
const silence = (length: number) => new Float32Array(length);
const createProcessor = (score = 0) => ({
  getRequiredPCMFrequency: () => 48_000,
  // At 48,000 samples a second this is 10 ms of sound.
  getSampleLength: () => 480,
  calculateAudioFrameVAD: () => score,
});

beforeEach(() => {
  Object.assign(globalThis, { AudioContext: FakeAudioContext });
  jest
    .spyOn(RTCService, 'obtainAudioAndVideoPermissions')
    .mockImplementation(async () => [createTrack('audio')]);
});

test('a microphone that hands out only silence is reported once', async () => {
  const conference = createConference();
  const detection = new NoAudioSignalDetection(conference);
  const events: unknown[] = [];
  detection.on(DetectionEvents.NO_AUDIO_INPUT, () => events.push('silent'));
  detection.on(DetectionEvents.AUDIO_INPUT_STATE_CHANGE, hasInput => events.push(hasInput));
  const microphone = createTrack('audio');
  await conference.addTrack(microphone);
  // The first two zeros only change the input state, and 0.3 changes it back. The last run is one
  // step longer, and that brings the report.
  for (const level of [0, 0, 0.3, 0, 0, 0]) {
    microphone.eventEmitter.emit(VantroTrackEvents.TRACK_AUDIO_LEVEL_CHANGED, level);
    jest.advanceTimersByTime(1_900);
  }
  expect(events).toEqual([false, true, false, 'silent']);
});

test('frames of the processor’s length are scored, and the rest waits', async () => {
  const emitter = await TrackVADEmitter.create('', 1024, createProcessor());
  const scores: VADScore[] = [];
  emitter.on(DetectionEvents.VAD_SCORE_PUBLISHED, score => scores.push(score));
  emitter.start();
  // splice(0) empties the list, so each count covers only the frames scored by its own call.
  const frameCounts = [1024, 960, 416].map(length => {
    hear(silence(length));
    return scores.splice(0).length;
  });
  // 64 are left of the first, 64 + 960 make two again, and then there are exactly 480.
  expect(frameCounts).toEqual([2, 2, 0]);
  emitter.destroy();
  expect(FakeAudioContext.node.onaudioprocess).toBeNull();
});

// Against the limits 0.2, 0.02 and 0.04: 0.05 passes both levels, 0.01 doesn't even open a window,
// 0.03 opens one but fails at its end, and a score of 0.25 is too much like speech.
test.each([
  ['loud noise', 0.1, 0.05, true],
  ['soft noise', 0.1, 0.01, false],
  ['noise that stays bearable', 0.1, 0.03, false],
  ['a voice', 0.25, 0.05, false],
])('%s', (_name, score, level, isReported) => {
  const detection = new VADNoiseDetection();
  const reported = jest.fn();
  detection.on(DetectionEvents.VAD_NOISY_DEVICE, reported);
  // Only positive samples count towards the level, so the -1 leaves the average at the given
  // level.
  const process = () =>
    detection.processVADScore({ score, pcmData: Float32Array.of(level, -1) } as VADScore);
  // No mute state has been told yet, so this frame is ignored.
  process();
  detection.changeMuteState(false);
  process();
  jest.advanceTimersByTime(1_500);
  expect(reported).toHaveBeenCalledTimes(isReported ? 1 : 0);
  // A detection switches itself off after its report; without one it goes on listening.
  expect(detection.isActive()).toBe(!isReported);
});

test('somebody who speaks while he is muted is told', async () => {
  jest.spyOn(browser, 'supportsVADDetection').mockReturnValue(true);
  const conference = createConference({
    enableTalkWhileMuted: true,
    createVADProcessor: async () => createProcessor(0.9),
  });
  const told = jest.fn();
  conference.on(Events.TALK_WHILE_MUTED, told);
  const microphone = createTrack('audio');
  await conference.addTrack(microphone);
  // The emitter is created asynchronously after the track is added. Without this turn there would
  // be no node yet for hear().
  await jest.advanceTimersByTimeAsync(0);
  const speak = () => {
    // 1024 samples hold two whole frames. Both score 0.9 although they are silent, which opens the
    // window that the next line brings to its end.
    hear(silence(1024));
    jest.advanceTimersByTime(1_500);
    return told.mock.calls.length;
  };
  // While unmuted the detection for muted speech is off, so the same frames tell nobody.
  expect(speak()).toBe(0);
  await microphone.mute();
  expect(speak()).toBe(1);
  await conference.leave();
  // Leaving the conference has to stop the emitter too, which shows in the handler being gone.
  expect(FakeAudioContext.node.onaudioprocess).toBeNull();
});

test('between two people the louder one speaks, unless he is muted', async () => {
  const conference = createConference();
  const isP2PActive = jest.spyOn(conference, 'isP2PActive');
  const speakers: unknown[] = [];
  conference.rtc.on(RTCEvents.DOMINANT_SPEAKER_CHANGED, id => speakers.push(id));
  const microphone = createTrack('audio');
  await conference.addTrack(microphone);
  // Somebody else had the name that we asked for.
  conference.room!.myroomjid = occupant('cccccccc');
  const me = conference.myUserId();
  const speak = (id: string | undefined, level: number) =>
    conference.eventEmitter.emit(Events.TRACK_AUDIO_LEVEL_CHANGED, id, level);
  speak('bbbbbbbb', 0.9);
  // Up to here the spy calls the real method, so the 0.9 above was heard outside a P2P call.
  isP2PActive.mockReturnValue(true);
  speak('bbbbbbbb', 0.6);
  speak('bbbbbbbb', 0.7);
  speak(me, 0.7);
  await microphone.mute();
  // The same level as before the mute; it must not add a second entry for us.
  speak(me, 0.7);
  expect(speakers).toEqual(['bbbbbbbb', me]);
});
