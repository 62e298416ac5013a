/*
 * Supplies the speech threshold for VADDetection, active only while muted; the level plays no
 * part.
 */
import { DetectionEvents } from '../../events';
import type { Heard } from './VADDetection';
import { VADDetection } from './VADDetection';

const MIN_SPEECH_SCORE = 0.6;

/** Notices somebody who speaks though he is muted. */
export class VADTalkMutedDetection extends VADDetection {
  constructor() {
    super(DetectionEvents.VAD_TALK_WHILE_MUTED, true);
  }

  protected givesCause({ score }: Heard): boolean {
    return score > MIN_SPEECH_SCORE;
  }

  /**
   * Here the score is the window's average: frames of 0.9 and 0.1 make 0.5, which isn't reported.
   */
  protected isCertain({ score }: Heard): boolean {
    return score > MIN_SPEECH_SCORE;
  }
}
