/*
 * Builds the media/ icons, such as play, pause and record, from path data through drawIcons.
 */
import { drawIcons } from './drawIcons';

/**
 * Plain strings give outlines, as the canvas has no fill; aPlay comes back to its start at 7,4
 * without a closing z. aRecording alone has a filled part, and it names currentColor for both fill
 * and stroke, so the dot follows the icon's colour like the ring. At a stroke of 1.5 the dot
 * reaches 4.25 from the centre and the ring begins at 8.25, which leaves a gap of 4.
 */
export const mediaIcons = drawIcons('media', {
  aMedia:
    'M9 15h-3a3 3 0 0 1 -3 -3v-6a3 3 0 0 1 3 -3h6a3 3 0 0 1 3 3v3 M9 12a3 3 0 0 1 3 -3h6a3 3 0 0 1 3 3v6a3 3 0 0 1 -3 3h-6a3 3 0 0 1 -3 -3l0 -6 M3 12l2.296 -2.296a2.41 2.41 0 0 1 3.408 0l.296 .296 M14 13.5v3l2.5 -1.5l-2.5 -1.5 M7 6v.01',
  aMovies:
    'M4 6a2 2 0 0 1 2 -2h12a2 2 0 0 1 2 2v12a2 2 0 0 1 -2 2h-12a2 2 0 0 1 -2 -2l0 -12 M8 4l0 16 M16 4l0 16 M4 8l4 0 M4 16l4 0 M4 12l16 0 M16 8l4 0 M16 16l4 0',
  aNextPlay: 'M3 5v14l8 -7l-8 -7 M14 5v14l8 -7l-8 -7',
  aPause:
    'M6 6a1 1 0 0 1 1 -1h2a1 1 0 0 1 1 1v12a1 1 0 0 1 -1 1h-2a1 1 0 0 1 -1 -1l0 -12 M14 6a1 1 0 0 1 1 -1h2a1 1 0 0 1 1 1v12a1 1 0 0 1 -1 1h-2a1 1 0 0 1 -1 -1l0 -12',
  aPlay: 'M7 4v16l13 -8l-13 -8',
  'aPlay-loading': 'M10 8.5v7l6 -3.5z M12 3a9 9 0 1 0 9 9',
  aRecord: 'M5 12a7 7 0 1 0 14 0a7 7 0 1 0 -14 0',
  aStop: 'M5 7a2 2 0 0 1 2 -2h10a2 2 0 0 1 2 2v10a2 2 0 0 1 -2 2h-10a2 2 0 0 1 -2 -2l0 -10',
  aTranslation:
    'M3 19l.01 0 M7 19a4 4 0 0 0 -4 -4 M11 19a8 8 0 0 0 -8 -8 M15 19h3a3 3 0 0 0 3 -3v-8a3 3 0 0 0 -3 -3h-12a3 3 0 0 0 -2.8 2',
  aVideoLeft:
    'M4 6a2 2 0 0 1 2 -2h12a2 2 0 0 1 2 2v12a2 2 0 0 1 -2 2h-12a2 2 0 0 1 -2 -2l0 -12 M9 4l0 16',
  aVideoTop:
    'M4 6a2 2 0 0 1 2 -2h12a2 2 0 0 1 2 2v12a2 2 0 0 1 -2 2h-12a2 2 0 0 1 -2 -2l0 -12 M4 9l16 0',
  aRecording: [
    'M3 12a9 9 0 1 0 18 0a9 9 0 1 0 -18 0',
    {
      d: 'M8.5 12a3.5 3.5 0 1 0 7 0a3.5 3.5 0 1 0 -7 0',
      fill: 'currentColor',
      stroke: 'currentColor',
    },
  ],
});
