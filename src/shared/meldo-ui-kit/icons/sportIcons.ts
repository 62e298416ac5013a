/*
 * Builds the two sport/ ball icons, circles of radius 9 with their seams, from path data.
 */
import { drawIcons } from './drawIcons';

export const sportIcons = drawIcons('sport', {
  'aBall-basketball':
    'M3 12a9 9 0 1 0 18 0a9 9 0 1 0 -18 0 M5.65 5.65l12.7 12.7 M5.65 18.35l12.7 -12.7 M12 3a9 9 0 0 0 9 9 M3 12a9 9 0 0 1 9 9',
  'aBall-tennis':
    'M3 12a9 9 0 1 0 18 0a9 9 0 1 0 -18 0 M6 5.3a9 9 0 0 1 0 13.4 M18 5.3a9 9 0 0 0 0 13.4',
});
