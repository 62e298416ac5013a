/*
 * Builds the text/ icons for formatting, such as alignment, headings, lists and bold, from path
 * data through drawIcons.
 */
import { drawIcons } from './drawIcons';

/**
 * The heading icons share the strokes of the H from M4 6v12 on and differ in the digit before
 * them, so a change to the letter has to be made in all three. The alignment icons keep one edge
 * or the middle fixed: aAlign-left starts its strokes at x = 4, aAlign-right ends them at 20, as
 * in 10 + 10 and 6 + 14, and aAlign-center spreads them evenly around 12.
 */
export const textIcons = drawIcons('text', {
  'aAlign-center': 'M4 6l16 0 M8 12l8 0 M6 18l12 0',
  'aAlign-left': 'M4 6l16 0 M4 12l10 0 M4 18l14 0',
  'aAlign-right': 'M4 6l16 0 M10 12l10 0 M6 18l14 0',
  aBold: 'M7 5h6a3.5 3.5 0 0 1 0 7h-6l0 -7 M13 12h1a3.5 3.5 0 0 1 0 7h-7v-7',
  aH1: 'M19 18v-8l-2 2 M4 6v12 M12 6v12 M11 18h2 M3 18h2 M4 12h8 M3 6h2 M11 6h2',
  aH2: 'M17 12a2 2 0 1 1 4 0c0 .591 -.417 1.318 -.816 1.858l-3.184 4.143l4 0 M4 6v12 M12 6v12 M11 18h2 M3 18h2 M4 12h8 M3 6h2 M11 6h2',
  aH3: 'M19 14a2 2 0 1 0 -2 -2 M17 16a2 2 0 1 0 2 -2 M4 6v12 M12 6v12 M11 18h2 M3 18h2 M4 12h8 M3 6h2 M11 6h2',
  aItalic: 'M11 5l6 0 M7 19l6 0 M14 5l-4 14',
  aLetter: 'M7 20v-12a4 4 0 0 1 4 -4h2a4 4 0 0 1 4 4v12 M7 13l10 0',
  aLetterUnderlined: 'M9 15v-7a3 3 0 0 1 6 0v7 M9 11h6 M5 19h14',
  aListBulleted: 'M9 6l11 0 M9 12l11 0 M9 18l11 0 M5 6l0 .01 M5 12l0 .01 M5 18l0 .01',
  aListNumbered:
    'M11 6h9 M11 12h9 M12 18h8 M4 16a2 2 0 1 1 4 0c0 .591 -.5 1 -1 1.5l-3 2.5h4 M6 10v-6l-2 2',
  aQuote:
    'M6 15h15 M21 19h-15 M15 11h6 M21 7h-6 M9 9h1a1 1 0 1 1 -1 1v-2.5a2 2 0 0 1 2 -2 M3 9h1a1 1 0 1 1 -1 1v-2.5a2 2 0 0 1 2 -2',
  aStrikethrough:
    'M5 12l14 0 M16 6.5a4 2 0 0 0 -4 -1.5h-1a3.5 3.5 0 0 0 0 7h2a3.5 3.5 0 0 1 0 7h-1.5a4 2 0 0 1 -4 -1.5',
  'aText-plus': 'M19 10h-14 M5 6h14 M14 14h-9 M5 18h6 M18 15v6 M15 18h6',
  aText: 'M4 20l3 0 M14 20l7 0 M6.9 15l6.9 0 M10.2 6.3l5.8 13.7 M5 20l6 -16l2 0l7 16',
  aTextFormat: 'M3 7v-2h13v2 M10 5v14 M12 19h-4 M15 13v-1h6v1 M18 12v7 M17 19h2',
  aTranslate:
    'M9 6.371c0 4.418 -2.239 6.629 -5 6.629 M4 6.371h7 M5 9c0 2.144 2.252 3.908 6 4 M12 20l4 -9l4 9 M19.1 18h-6.2 M6.694 3l.793 .582',
  aUnderline: 'M7 5v5a5 5 0 0 0 10 0v-5 M5 19h14',
});
