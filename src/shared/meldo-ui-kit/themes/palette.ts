/** Colours with a meaning of their own: they are the same in every look. */
export const BLACK = '#000000';
export const WHITE = '#FFFFFF';
export const RED = '#F26161';
export const YELLOW = '#F7DF63';
export const GREEN = '#80BF73';
export const PURPLE = '#BF7CBF';
export const CYAN = '#3DCCCC';
export const DEEP_RED = '#F03B36';
export const DEEP_YELLOW = '#FFBE00';
export const DEEP_GREEN = '#3DBC5D';
export const DEEP_PURPLE = '#B750D1';
export const DEEP_CYAN = '#00CCAE';
export const DEEP_BLUE = '#2291FF';
export const BLUE_LIGHT = '#8FD5FC';
export const COMPONENTS = { BG: '#252525E5' };
export const GRAYSCALE = { G60: '#00000099' };
export const SYSTEM_NOTIFICATION = {
  BG_GRAY: '#5F687A',
  BG_ERROR: '#F4515C',
  CONTENT: '#F6F6F6',
};
