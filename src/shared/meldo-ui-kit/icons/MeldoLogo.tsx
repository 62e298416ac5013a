/*
 * Draws the logo on the icon canvas in fixed colours, so a colour prop leaves it unchanged.
 */
import { drawIcon } from './drawIcons';

export const MeldoLogo = drawIcon([
  {
    d: 'M1 7a6 6 0 0 1 6 -6h10a6 6 0 0 1 6 6v10a6 6 0 0 1 -6 6h-10a6 6 0 0 1 -6 -6z',
    stroke: 'none',
    fill: '#1481DD',
  },
  { d: 'M6 16.5v-5.500a3 3 0 0 1 6 0v5.500 M12 11a3 3 0 0 1 6 0v5.500', stroke: '#FFFFFF' },
]);
