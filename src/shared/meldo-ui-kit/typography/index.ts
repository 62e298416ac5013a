export { type FontStyleName, factor } from './factor';
export { loadFonts } from './fonts';
