/*
 * Watches the audio levels of the local microphone track and raises two kinds of events: one when
 * silence has lasted 4 s, and one whenever input starts or stops. One track is watched at a time;
 * adding another local audio track replaces it, and removing one ends the watching.
 */
import type { VantroConference } from '../../VantroConference';
import { DetectionEvents, VantroConferenceEvents, VantroTrackEvents } from '../../events';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import { ListenerBase } from '../util/ListenerBase';

const SILENCE_MS = 4_000;

/** Notices a microphone that hands out nothing but silence, once a track. */
export class NoAudioSignalDetection extends ListenerBase {
  /**
   * Undefined until the first level arrives, so that one is always announced.
   */
  private hasInput: boolean | undefined;
  private isReported = false;
  private silenceTimer: ReturnType<typeof setTimeout> | undefined;
  private stopWatching = () => {};

  constructor(conference: VantroConference) {
    super();
    conference.on(VantroConferenceEvents.TRACK_ADDED, (track: VantroLocalTrack) => {
      if (track.isLocal() && track.isAudioTrack()) this.watch(track);
    });
    conference.on(VantroConferenceEvents.TRACK_REMOVED, (track: VantroLocalTrack) => {
      if (track.isLocal() && track.isAudioTrack()) this.stopWatching();
    });
  }

  private watch(track: VantroLocalTrack): void {
    // Drops the listeners and the running timer of the track before, whose silence must not count
    // for this one.
    this.stopWatching();
    this.isReported = false;
    const removeListeners = [
      track.on(VantroTrackEvents.NO_AUDIO_INPUT, (level: number) => this.checkSilence(level)),
      track.on(VantroTrackEvents.TRACK_AUDIO_LEVEL_CHANGED, (level: number) => {
        this.checkSilence(level);
        this.checkInput(level);
      }),
    ];
    this.stopWatching = () => {
      for (const removeListener of removeListeners) removeListener();
      this.stopTimer();
    };
  }

  private checkSilence(level: number): void {
    if (this.isReported) return;
    if (level !== 0) {
      this.stopTimer();
      return;
    }
    // Further silent levels leave a running timer alone, so the 4 s count from the first of them.
    // A single level other than 0 cancels it.
    this.silenceTimer ??= setTimeout(() => {
      this.isReported = true;
      this.eventEmitter.emit(DetectionEvents.NO_AUDIO_INPUT);
    }, SILENCE_MS);
  }

  private checkInput(level: number): void {
    const hasInput = level !== 0;
    if (hasInput === this.hasInput) return;
    this.hasInput = hasInput;
    this.eventEmitter.emit(DetectionEvents.AUDIO_INPUT_STATE_CHANGE, hasInput);
  }

  private stopTimer(): void {
    clearTimeout(this.silenceTimer);
    this.silenceTimer = undefined;
  }
}
