import { DetectionEvents } from '../../events';
import { RTCService } from '../RTC/RTCService';
import type { VantroLocalTrack } from '../RTC/VantroLocalTrack';
import { ListenerBase } from '../util/ListenerBase';

/** Tells from a frame of samples how much it sounds like a voice; the host has one or hasn't. */
export interface VADProcessor {
  getRequiredPCMFrequency(): number;
  getSampleLength(): number;
  calculateAudioFrameVAD(frame: Float32Array): number;
}

export interface VADScore {
  timestamp: number;
  score: number;
  pcmData: Float32Array;
  deviceId: string;
}

/** Listens to a microphone of its own accord and scores all that it hears. */
export class TrackVADEmitter extends ListenerBase {
  private readonly context: AudioContext;
  private readonly source: MediaStreamAudioSourceNode;
  private readonly node: ScriptProcessorNode;
  /** The samples that made no whole frame yet. */
  private rest = new Float32Array();
  private isDestroyed = false;

  private constructor(
    private readonly track: VantroLocalTrack,
    bufferSize: number,
    private readonly processor: VADProcessor,
  ) {
    super();
    this.context = new AudioContext({ sampleRate: processor.getRequiredPCMFrequency() });
    this.source = this.context.createMediaStreamSource(track.getStream());
    // Worklets need a file of their own, and the processor is here.
    this.node = this.context.createScriptProcessor(bufferSize, 1, 1);
  }

  static async create(
    micDeviceId: string,
    bufferSize: number,
    processor: VADProcessor,
  ): Promise<TrackVADEmitter> {
    const [track] = await RTCService.obtainAudioAndVideoPermissions({
      devices: ['audio'],
      micDeviceId,
    });
    if (!track) {
      throw new Error(`Failed to create vantro local track for device id: ${micDeviceId}`);
    }
    try {
      return new TrackVADEmitter(track, bufferSize, processor);
    } catch (error) {
      track.stopStream();
      throw error;
    }
  }

  start(): void {
    this.node.onaudioprocess = ({ inputBuffer }) => this.process(inputBuffer.getChannelData(0));
    this.source.connect(this.node);
    this.node.connect(this.context.destination);
  }

  stop(): void {
    this.node.onaudioprocess = null;
    this.node.disconnect();
    this.source.disconnect();
    this.rest = new Float32Array();
  }

  destroy(): void {
    if (this.isDestroyed) return;
    this.isDestroyed = true;
    this.stop();
    this.track.stopStream();
    void this.context.close();
  }

  getDeviceId(): string {
    return this.track.deviceId ?? '';
  }

  getTrackLabel(): string {
    return this.track.getTrack()?.label ?? '';
  }

  private process(samples: Float32Array): void {
    const timestamp = Date.now();
    const all = new Float32Array(this.rest.length + samples.length);
    all.set(this.rest);
    all.set(samples, this.rest.length);

    const length = this.processor.getSampleLength();
    let start = 0;
    for (; start + length < all.length; start += length) {
      const pcmData = all.slice(start, start + length);
      // The processor may write into what it gets.
      const score = this.processor.calculateAudioFrameVAD(pcmData.slice());
      const event: VADScore = { timestamp, score, pcmData, deviceId: this.getDeviceId() };
      this.eventEmitter.emit(DetectionEvents.VAD_SCORE_PUBLISHED, event);
    }
    this.rest = all.slice(start);
  }
}
