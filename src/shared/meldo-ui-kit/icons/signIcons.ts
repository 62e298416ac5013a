/*
 * Builds the signs/ icons, such as check marks, plus and warnings, from path data, and adds one
 * entry that draws nothing. That entry reuses SvgAEmpty, the component getIconComponent falls back
 * to, so an icon can be left blank by a valid name while its room stays taken.
 */
import { drawIcons } from './drawIcons';
import { SvgAEmpty } from './SvgAEmpty';

/**
 * The key added by hand has to carry the signs/ prefix itself, because drawIcons only prefixes the
 * entries of its own table. Dots are lines of length 0.01: with round caps they show as a dot as
 * wide as the stroke. In aWarning the mark runs from 12,8 to 12,12 and its dot sits at 12,16.
 */
export const signIcons = {
  ...drawIcons('signs', {
    'aAt-sign':
      'M8 12a4 4 0 1 0 8 0a4 4 0 1 0 -8 0 M16 12v1.5a2.5 2.5 0 0 0 5 0v-1.5a9 9 0 1 0 -5.5 8.28',
    aBlock: 'M3 12a9 9 0 1 0 18 0a9 9 0 1 0 -18 0 M5.7 5.7l12.6 12.6',
    aCheck: 'M5 12l5 5l10 -10',
    aCheck_2: 'M3 12a9 9 0 1 0 18 0a9 9 0 1 0 -18 0 M9 12l2 2l4 -4',
    aClose: 'M18 6l-12 12 M6 6l12 12',
    aClose2: 'M3 12a9 9 0 1 0 18 0a9 9 0 1 0 -18 0 M10 10l4 4m0 -4l-4 4',
    aDoubleCheck: 'M7 12l5 5l10 -10 M2 12l5 5m5 -5l5 -5',
    'aHashtag-square':
      'M3 7a4 4 0 0 1 4 -4h10a4 4 0 0 1 4 4v10a4 4 0 0 1 -4 4h-10a4 4 0 0 1 -4 -4z M10.5 8l-1 8 M14.5 8l-1 8 M8 10.5h8.5 M7.5 13.5h8.5',
    aHashtag: 'M5 9l14 0 M5 15l14 0 M11 4l-4 16 M17 4l-4 16',
    aHashtag2: 'M9 4v16 M15 4v16 M4 9h16 M4 15h16',
    aInfo: 'M3 12a9 9 0 1 0 18 0a9 9 0 0 0 -18 0 M12 9h.01 M11 12h1v4h1',
    aMacCmd: 'M7 9a2 2 0 1 1 2 -2v10a2 2 0 1 1 -2 -2h10a2 2 0 1 1 -2 2v-10a2 2 0 1 1 2 2h-10',
    aMacOpt: 'M14 6h5m0 12h-5l-5 -12h-4',
    aMinus: 'M5 12l14 0',
    aMirroring: 'M12 3l0 18 M16 7l0 10l5 0l-5 -10 M8 7l0 10l-5 0l5 -10',
    aOff: 'M7 6a7.75 7.75 0 1 0 10 0 M12 4l0 8',
    aPlus: 'M12 5l0 14 M5 12l14 0',
    aQuestion:
      'M3 12a9 9 0 1 0 18 0a9 9 0 0 0 -18 0 M12 16v.01 M12 13a2 2 0 0 0 .914 -3.782a1.98 1.98 0 0 0 -2.414 .483',
    aQuestion2:
      'M8 8a3.5 3 0 0 1 3.5 -3h1a3.5 3 0 0 1 3.5 3a3 3 0 0 1 -2 3a3 4 0 0 0 -2 4 M12 19l0 .01',
    aQuestion3:
      'M12 3c7.2 0 9 1.8 9 9c0 7.2 -1.8 9 -9 9c-7.2 0 -9 -1.8 -9 -9c0 -7.2 1.8 -9 9 -9 M12 16v.01 M12 13a2 2 0 0 0 .914 -3.782a1.98 1.98 0 0 0 -2.414 .483',
    aRequired: 'M12 12l8 -4.5 M12 12v9 M12 12l-8 -4.5 M12 12l8 4.5 M12 3v9 M12 12l-8 4.5',
    aSlash: 'M17 5l-10 14',
    aSymbols: 'M4 19h5v-1a7.35 7.35 0 1 1 6 0v1h5',
    aWarning: 'M3 12a9 9 0 1 0 18 0a9 9 0 0 0 -18 0 M12 8v4 M12 16h.01',
    aWarningTriangle:
      'M12 9v4 M10.363 3.591l-8.106 13.534a1.914 1.914 0 0 0 1.636 2.871h16.214a1.914 1.914 0 0 0 1.636 -2.87l-8.106 -13.536a1.914 1.914 0 0 0 -3.274 0 M12 16h.01',
  }),
  'signs/aEmpty': SvgAEmpty,
};
