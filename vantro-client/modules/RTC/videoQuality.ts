/** The highest first. Bitrates are set by level: the height alone says little about a codec. */
export const VIDEO_QUALITY_LEVELS = [
  { height: 720, level: 'high' },
  { height: 360, level: 'standard' },
  { height: 180, level: 'low' },
] as const;
export type VideoQualityLevel = (typeof VIDEO_QUALITY_LEVELS)[number]['level'];

/** The named resolutions, by the height that names them. */
export const RESOLUTIONS: Readonly<Record<number, { width: number; height: number }>> = {
  2160: { width: 3840, height: 2160 },
  1080: { width: 1920, height: 1080 },
  720: { width: 1280, height: 720 },
  540: { width: 960, height: 540 },
  480: { width: 640, height: 480 },
  360: { width: 640, height: 360 },
  240: { width: 320, height: 240 },
  180: { width: 320, height: 180 },
};

/** The name of the largest resolution that fits. */
export function nameResolution(height: number): number | undefined {
  return Object.keys(RESOLUTIONS)
    .map(Number)
    .reverse()
    .find(name => name <= height);
}
