import { DetectionEvents } from '../../events';
import { ListenerBase } from '../util/ListenerBase';
import { calculateAverage, filterPositiveValues } from '../util/numbers';
import type { VADScore } from './TrackVADEmitter';

const WINDOW_MS = 1_500;

/** One frame, or the average of many. */
export interface Heard {
  score: number;
  level: number;
}

/**
 * Judges what a microphone hears. A frame that gives cause for it begins a window, at whose end the
 * averages decide. It reports once, and begins anew when the microphone is muted or unmuted.
 */
export abstract class VADDetection extends ListenerBase {
  private isOn = false;
  private heard: Heard[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    readonly event: string,
    private readonly isForMuted: boolean,
  ) {
    super();
  }

  protected abstract givesCause(frame: Heard): boolean;
  protected abstract isCertain(average: Heard): boolean;

  isActive(): boolean {
    return this.isOn;
  }

  changeMuteState(isMuted: boolean): void {
    this.setActive(isMuted === this.isForMuted);
    this.reset();
  }

  processVADScore({ score, pcmData }: VADScore): void {
    if (!this.isOn) return;
    const frame = { score, level: calculateAverage(filterPositiveValues(pcmData)) };
    if (!this.timer && !this.givesCause(frame)) return;
    this.heard.push(frame);
    this.timer ??= setTimeout(() => this.judge(), WINDOW_MS);
  }

  reset(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.heard = [];
  }

  private judge(): void {
    const average = {
      score: calculateAverage(this.heard.map(({ score }) => score)),
      level: calculateAverage(this.heard.map(({ level }) => level)),
    };
    if (this.isCertain(average)) {
      this.eventEmitter.emit(this.event);
      this.setActive(false);
    }
    this.reset();
  }

  private setActive(isOn: boolean): void {
    this.isOn = isOn;
    this.eventEmitter.emit(DetectionEvents.DETECTOR_STATE_CHANGE, isOn);
  }
}
