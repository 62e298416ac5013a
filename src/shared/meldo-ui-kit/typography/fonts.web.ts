import { Asset } from 'expo-asset';

// The ranges let the browser fetch only the scripts that a page really shows.
const LATIN =
  'U+0000-00FF, U+0131, U+0152-0153, U+02BB-02BC, U+02C6, U+02DA, U+02DC, U+2000-206F, U+20AC, U+2122, U+2191, U+2193, U+2212, U+2215, U+FEFF, U+FFFD';
const CYRILLIC = 'U+0301, U+0400-045F, U+0490-0491, U+04B0-04B1, U+2116';

const faces: [family: string, unicodeRange: string, file: number][] = [
  ['Inter-Regular', LATIN, require('@fontsource/inter/files/inter-latin-400-normal.woff2')],
  ['Inter-Regular', CYRILLIC, require('@fontsource/inter/files/inter-cyrillic-400-normal.woff2')],
  ['Inter-Medium', LATIN, require('@fontsource/inter/files/inter-latin-500-normal.woff2')],
  ['Inter-Medium', CYRILLIC, require('@fontsource/inter/files/inter-cyrillic-500-normal.woff2')],
  ['Inter-Bold', LATIN, require('@fontsource/inter/files/inter-latin-700-normal.woff2')],
  ['Inter-Bold', CYRILLIC, require('@fontsource/inter/files/inter-cyrillic-700-normal.woff2')],
];

export async function loadFonts(): Promise<void> {
  for (const [family, unicodeRange, file] of faces) {
    const source = `url(${Asset.fromModule(file).uri}) format("woff2")`;
    document.fonts.add(new FontFace(family, source, { unicodeRange, display: 'swap' }));
  }
}
