import { drawIcon } from './drawIcons';

/** Takes the room of an icon and shows nothing. */
export const SvgAEmpty = drawIcon([]);
