/** How fast loudness is forgotten: a pause between two sentences is no end of a speech. */
const MEMORY_MS = 1000;
/** Quieter than this (of 127) is breath and keyboards. */
const SPEECH = 50;
/** So much louder must another one be to take over. */
const MARGIN = 10;

/** Finds out who speaks from the loudness of everybody's packets. */
export class SpeakerDetector {
  /** The dominant speaker first, then the ones before. */
  speakers: string[] = [];
  private readonly heard = new Map<string, { loudness: number; at: number }>();

  constructor(private readonly onChange: () => void) {}

  hear(endpointId: string, loudness: number) {
    const now = this.loudnessOf(endpointId, loudness);
    this.heard.set(endpointId, { loudness: now, at: performance.now() });
    const [dominant] = this.speakers;
    if (endpointId === dominant || now < SPEECH) return;
    if (dominant && now < this.loudnessOf(dominant) + MARGIN) return;
    this.speakers = [endpointId, ...this.speakers.filter(speaker => speaker !== endpointId)];
    this.onChange();
  }

  forget(endpointId: string) {
    this.heard.delete(endpointId);
    this.speakers = this.speakers.filter(speaker => speaker !== endpointId);
  }

  /** The mean, where it was as loud as this since the last packet: silence sends hardly any. */
  private loudnessOf(endpointId: string, since = 0): number {
    const last = this.heard.get(endpointId);
    if (!last) return 0;
    const kept = Math.exp((last.at - performance.now()) / MEMORY_MS);
    return since + (last.loudness - since) * kept;
  }
}
