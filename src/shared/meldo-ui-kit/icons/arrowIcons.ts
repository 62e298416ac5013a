/*
 * Builds the icons for arrows and for moves such as undo, download or full screen from SVG path
 * data. drawIcons turns the table into one component per entry and puts arrows/ before each name,
 * so aUndo is asked for as arrows/aUndo. A plain string is stroked in the icon's colour and may
 * hold several strokes, each started by a move, M or m; a list is used where parts need colours of
 * their own. The iconComponents table spreads the result, and the names Icon accepts come from its
 * keys.
 */
import { drawIcons } from './drawIcons';

/**
 * Coordinates are on the 24 × 24 canvas with y growing downwards; small letters are steps from the
 * last point. For example, aArrow-down goes from 6,9 by 6,6 to 12,15 and by 6,-6 to 18,9. In
 * aArrow-circle-up_colored the order of lines matters: the white arrow is painted over the filled
 * disc. The disc's radius of 10 plus half of Icon's default stroke of 1.5 reaches 10.75 from the
 * centre, within the 12 available. aNext repeats aArrow-right2 and aPrev repeats aArrow-left2, so
 * a change to one leaves the other as it was.
 */
export const arrowIcons = drawIcons('arrows', {
  'aAlign-down':
    'M4 20l16 0 M9 6a2 2 0 0 1 2 -2h2a2 2 0 0 1 2 2v8a2 2 0 0 1 -2 2h-2a2 2 0 0 1 -2 -2l0 -8',
  'aAlign-middle':
    'M4 12l5 0 M15 12l5 0 M9 8a2 2 0 0 1 2 -2h2a2 2 0 0 1 2 2v8a2 2 0 0 1 -2 2h-2a2 2 0 0 1 -2 -2l0 -8',
  'aAlign-up':
    'M4 4l16 0 M9 10a2 2 0 0 1 2 -2h2a2 2 0 0 1 2 2v8a2 2 0 0 1 -2 2h-2a2 2 0 0 1 -2 -2l0 -8',
  aArrow: 'M5 12l14 0 M15 16l4 -4 M15 8l4 4',
  'aArrow-Curved':
    'M10 7l4 -4l4 4 M14 3v4.394a6.737 6.737 0 0 1 -3 5.606a6.737 6.737 0 0 0 -3 5.606v2.394',
  'aArrow-Diamond_left6': 'M2.5 12l3.5 -3.5l3.5 3.5l-3.5 3.5z M9.5 12h12',
  'aArrow-Diamond_right6': 'M21.5 12l-3.5 -3.5l-3.5 3.5l3.5 3.5z M14.5 12h-12',
  'aArrow-Dot_left7': 'M3 12a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0 -5 0 M8 12h13',
  'aArrow-Dot_right7': 'M16 12a2.5 2.5 0 1 0 5 0a2.5 2.5 0 1 0 -5 0 M16 12h-13',
  'aArrow-bottom': 'M12 5l0 14 M18 13l-6 6 M6 13l6 6',
  'aArrow-circle-down': 'M3 12a9 9 0 1 0 18 0a9 9 0 0 0 -18 0 M8 12l4 4 M12 8v8 M16 12l-4 4',
  'aArrow-circle-left': 'M12 21a9 9 0 1 0 0 -18a9 9 0 0 0 0 18 M8 12l4 4 M8 12h8 M12 8l-4 4',
  'aArrow-circle-right': 'M12 3a9 9 0 1 0 0 18a9 9 0 0 0 0 -18 M16 12l-4 -4 M16 12h-8 M12 16l4 -4',
  'aArrow-circle-sides':
    'M3 12a9 9 0 1 0 18 0a9 9 0 1 0 -18 0 M7.5 12h9 M10 9.5l-2.5 2.5l2.5 2.5 M14 9.5l2.5 2.5l-2.5 2.5',
  'aArrow-circle-up': 'M3 12a9 9 0 1 0 18 0a9 9 0 0 0 -18 0 M12 8l-4 4 M12 8v8 M16 12l-4 -4',
  'aArrow-circle-up_colored': [
    { d: 'M12 2a10 10 0 1 0 0 20a10 10 0 1 0 0 -20', fill: '#1481DD', stroke: '#1481DD' },
    { d: 'M12 17v-10 M8 11l4 -4l4 4', stroke: '#FFFFFF' },
  ],
  'aArrow-down': 'M6 9l6 6l6 -6',
  'aArrow-elbowed': 'M6 6v6a3 3 0 0 0 3 3h10l-4 -4m0 8l4 -4',
  'aArrow-left': 'M5 12l14 0 M5 12l6 6 M5 12l6 -6',
  'aArrow-left2': 'M15 6l-6 6l6 6',
  'aArrow-left3': 'M11 7l-5 5l5 5 M17 7l-5 5l5 5',
  'aArrow-left4': 'M10 12l10 0 M10 12l4 4 M10 12l4 -4 M4 4l0 16',
  'aArrow-left5': 'M5 12l14 0 M5 12l4 4 M5 12l4 -4',
  'aArrow-parallel-horizontal': 'M21 17l-18 0 M6 10l-3 -3l3 -3 M3 7l18 0 M18 20l3 -3l-3 -3',
  'aArrow-right': 'M5 12l14 0 M13 18l6 -6 M13 6l6 6',
  'aArrow-right2': 'M9 6l6 6l-6 6',
  'aArrow-right3': 'M7 7l5 5l-5 5 M13 7l5 5l-5 5',
  'aArrow-right4': 'M14 12l-10 0 M14 12l-4 4 M14 12l-4 -4 M20 4l0 16',
  'aArrow-right5': 'M5 12l14 0 M15 16l4 -4 M15 8l4 4',
  'aArrow-sides5': 'M7 8l-4 4l4 4 M17 8l4 4l-4 4 M3 12l18 0',
  'aArrow-top': 'M12 5l0 14 M18 11l-6 -6 M6 11l6 -6',
  aCode: 'M7 8l-4 4l4 4 M17 8l4 4l-4 4 M14 4l-4 16',
  aCollapse:
    'M5 9l4 0l0 -4 M3 3l6 6 M5 15l4 0l0 4 M3 21l6 -6 M19 9l-4 0l0 -4 M15 9l6 -6 M19 15l-4 0l0 4 M15 15l6 6',
  aDownload: 'M4 17v2a2 2 0 0 0 2 2h12a2 2 0 0 0 2 -2v-2 M7 11l5 5l5 -5 M12 4l0 12',
  aExpand:
    'M16 4l4 0l0 4 M14 10l6 -6 M8 20l-4 0l0 -4 M4 20l6 -6 M16 20l4 0l0 -4 M14 14l6 6 M8 4l-4 0l0 4 M4 4l6 6',
  aExport: 'M4 17v2a2 2 0 0 0 2 2h12a2 2 0 0 0 2 -2v-2 M7 9l5 -5l5 5 M12 4l0 12',
  'aFit-To-Screen':
    'M3 7a2 2 0 0 1 2 -2h14a2 2 0 0 1 2 2v10a2 2 0 0 1 -2 2h-14a2 2 0 0 1 -2 -2v-10 M7 12v-3h3 M17 12v3h-3',
  aForward: 'M15 14l4 -4l-4 -4 M19 10h-11a4 4 0 1 0 0 8h1',
  'aFull-Screen':
    'M4 8v-2a2 2 0 0 1 2 -2h2 M4 16v2a2 2 0 0 0 2 2h2 M16 4h2a2 2 0 0 1 2 2v2 M16 20h2a2 2 0 0 0 2 -2v-2',
  'aFull-Screen-Off':
    'M15 19v-2a2 2 0 0 1 2 -2h2 M15 5v2a2 2 0 0 0 2 2h2 M5 15h2a2 2 0 0 1 2 2v2 M5 9h2a2 2 0 0 0 2 -2v-2',
  aHistory: 'M12 8l0 4l2 2 M3.05 11a9 9 0 1 1 .5 4m-.5 5v-5h5',
  aInside:
    'M9 8v-2a2 2 0 0 1 2 -2h7a2 2 0 0 1 2 2v12a2 2 0 0 1 -2 2h-7a2 2 0 0 1 -2 -2v-2 M3 12h13l-3 -3 M13 15l3 -3',
  aMacCtrl: 'M6 15l6 -6l6 6',
  aMacShift:
    'M9 20v-8h-3.586a1 1 0 0 1 -.707 -1.707l6.586 -6.586a1 1 0 0 1 1.414 0l6.586 6.586a1 1 0 0 1 -.707 1.707h-3.586v8a1 1 0 0 1 -1 1h-4a1 1 0 0 1 -1 -1',
  aMove:
    'M18 9l3 3l-3 3 M15 12h6 M6 9l-3 3l3 3 M3 12h6 M9 18l3 3l3 -3 M12 15v6 M15 6l-3 -3l-3 3 M12 3v6',
  aNext: 'M9 6l6 6l-6 6',
  aOutside:
    'M14 8v-2a2 2 0 0 0 -2 -2h-7a2 2 0 0 0 -2 2v12a2 2 0 0 0 2 2h7a2 2 0 0 0 2 -2v-2 M9 12h12l-3 -3 M18 15l3 -3',
  aPrev: 'M15 6l-6 6l6 6',
  aRedo: 'M15 11l4 4l-4 4m4 -4h-11a4 4 0 0 1 0 -8h1',
  'aRepeat-left': 'M19.95 11a8 8 0 1 0 -.5 4m.5 5v-5h-5',
  'aRepeat-right': 'M4.05 11a8 8 0 1 1 .5 4m-.5 5v-5h5',
  aRepeat2: 'M4 12v-3a3 3 0 0 1 3 -3h13m-3 -3l3 3l-3 3 M20 12v3a3 3 0 0 1 -3 3h-13m3 3l-3 -3l3 -3',
  aReply: 'M9 14l-4 -4l4 -4 M5 10h11a4 4 0 1 1 0 8h-1',
  aResize: 'M16 4l4 0l0 4 M14 10l6 -6 M8 20l-4 0l0 -4 M4 20l6 -6',
  aResize2: 'M16 20l4 0l0 -4 M14 14l6 6 M8 4l-4 0l0 4 M4 4l6 6',
  aSelector: 'M8 9l4 -4l4 4 M16 15l-4 4l-4 -4',
  aShuffle:
    'M18 4l3 3l-3 3 M18 20l3 -3l-3 -3 M3 7h3a5 5 0 0 1 5 5a5 5 0 0 0 5 5h5 M21 7h-5a4.978 4.978 0 0 0 -3 1m-4 8a4.984 4.984 0 0 1 -3 1h-3',
  aSkipBack: 'M20 5v14l-12 -7l12 -7 M4 5l0 14',
  aSkipForward: 'M4 5v14l12 -7l-12 -7 M20 5l0 14',
  aThrough: 'M8 12h-6 M5 15l-3 -3l3 -3 M22 12h-6 M19 15l3 -3l-3 -3 M12 4v16',
  aUndo: 'M9 11l-4 4l4 4m-4 -4h11a4 4 0 0 0 0 -8h-1',
});
