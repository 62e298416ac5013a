/*
 * Gives every local microphone track added to a conference its own voice-activity emitter and
 * passes the published scores on to the registered detections. Mute changes reach the same
 * detections, which use them to switch themselves on or off. When the track is removed, its
 * emitter is destroyed and the detections drop the frames they had gathered.
 */
import type { VantroConference } from '../../VantroConference';
import { DetectionEvents, VantroConferenceEvents } from '../../events';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import { getLogger } from '../util/logger';
import { TrackVADEmitter } from './TrackVADEmitter';
import type { VADProcessor, VADScore } from './TrackVADEmitter';
import type { VADDetection } from './VADDetection';

const logger = getLogger('modules/detection/VADAudioAnalyser');

const BUFFER_SIZE = 4096;

export type CreateVADProcessor = () => Promise<VADProcessor>;

/** Lets detectors hear the microphone of a conference, muted or not. */
export class VADAudioAnalyser {
  private readonly detections: VADDetection[] = [];

  constructor(
    conference: VantroConference,
    private readonly createVADProcessor: CreateVADProcessor,
  ) {
    const isMicrophone = (track: VantroLocalTrack) => track.isLocal() && track.isAudioTrack();
    conference.on(VantroConferenceEvents.TRACK_ADDED, (track: VantroLocalTrack) => {
      if (!isMicrophone(track)) return;
      this.listen(conference, track).catch(error =>
        logger.error('The microphone can’t be listened to', error),
      );
    });
    conference.on(VantroConferenceEvents.TRACK_MUTE_CHANGED, (track: VantroLocalTrack) => {
      if (isMicrophone(track)) this.changeMuteState(track);
    });
  }

  addVADDetectionService(detection: VADDetection): void {
    this.detections.push(detection);
  }

  private async listen(conference: VantroConference, track: VantroLocalTrack): Promise<void> {
    const processor = await this.createVADProcessor();
    const emitter = await TrackVADEmitter.create(track.deviceId ?? '', BUFFER_SIZE, processor);
    // The processor and the emitter take time to create, and the track may have left meanwhile.
    // Its TRACK_REMOVED came before the listener below existed, so the emitter has to be destroyed
    // here.
    if (track.conference !== conference) {
      emitter.destroy();
      return;
    }
    emitter.on(DetectionEvents.VAD_SCORE_PUBLISHED, (score: VADScore) => {
      for (const detection of this.detections) detection.processVADScore(score);
    });
    // A detection is off until it is told a mute state, so it gets the current one before the
    // first frame arrives.
    this.changeMuteState(track);
    emitter.start();
    const removeListener = conference.on(VantroConferenceEvents.TRACK_REMOVED, removed => {
      if (removed !== track) return;
      removeListener();
      emitter.destroy();
      for (const detection of this.detections) detection.reset();
    });
  }

  private changeMuteState(track: VantroLocalTrack): void {
    for (const detection of this.detections) detection.changeMuteState(track.isMuted());
  }
}
