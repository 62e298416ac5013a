/*
 * Supplies the thresholds by which VADDetection recognises noise while the microphone is unmuted.
 * A single frame above the lower level opens the window, but the average must exceed the higher
 * one.
 */
import { DetectionEvents } from '../../events';
import type { Heard } from './VADDetection';
import { VADDetection } from './VADDetection';

const MAX_NOISE_SCORE = 0.2;
const AUDIBLE_LEVEL = 0.02;
const DISTURBING_LEVEL = 0.04;

/** Notices a microphone that is loud without anybody speaking. */
export class VADNoiseDetection extends VADDetection {
  constructor() {
    super(DetectionEvents.VAD_NOISY_DEVICE, false);
  }

  protected givesCause({ score, level }: Heard): boolean {
    return score < MAX_NOISE_SCORE && level > AUDIBLE_LEVEL;
  }

  protected isCertain({ score, level }: Heard): boolean {
    // With a score of 0.1, a level of 0.03 opens a window but reports nothing at its end; 0.05 is
    // reported.
    return score < MAX_NOISE_SCORE && level > DISTURBING_LEVEL;
  }
}
