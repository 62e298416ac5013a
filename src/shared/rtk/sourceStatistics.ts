/** Why a sender limits its video. */
export const MeldoRtkQualityLimitationReasonType = {
  None: 'none',
  Cpu: 'cpu',
  Bandwidth: 'bandwidth',
  Other: 'other',
} as const;
export type MeldoRtkQualityLimitationReasonType =
  (typeof MeldoRtkQualityLimitationReasonType)[keyof typeof MeldoRtkQualityLimitationReasonType];

/** For whoever doesn't know the SSRC of a participant's track: most have only one. */
export function getSSRCValue<Value>(bySSRC: Record<string, Value> | undefined): Value | undefined {
  return bySSRC && Object.values(bySSRC)[0];
}

type SourceType = 'camera' | 'screenshare';

/** As its owner announces it, by source name. */
const announcedTypes = new Map<string, SourceType>();

export function rememberVideoTypes(sources: Iterable<[string, { videoType?: string }]>): void {
  for (const [name, { videoType }] of sources) {
    announcedTypes.set(name, videoType?.startsWith('desktop') ? 'screenshare' : 'camera');
  }
}

export const forgetVideoTypes = () => announcedTypes.clear();

/** A video source's name is its owner's id, "-v" and a number, which is mostly 0 for a camera. */
export function parseSourceName(sourceName: string) {
  const end = sourceName.lastIndexOf('-');
  const sourceType: SourceType =
    announcedTypes.get(sourceName) ?? (sourceName.endsWith('-v0') ? 'camera' : 'screenshare');
  return { participantId: end < 0 ? sourceName : sourceName.slice(0, end), sourceType };
}
