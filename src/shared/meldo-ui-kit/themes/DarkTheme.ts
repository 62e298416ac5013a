/*
 * Holds the dark theme as one object, split into colours for controls, for the core surfaces and
 * for the conference toolbar, and derives AppTheme from its shape.
 */
import type { ViewStyle } from 'react-native';
import { controlsGrayscale, coreGrayscale } from './grayscale';
import * as palette from './palette';

/**
 * The SHADOWS entries are whole view styles with a border 1 wide, to be put in a style list and
 * not used as a colour.
 */
const border = (borderColor: string): ViewStyle => ({ borderWidth: 1, borderColor });

/**
 * The last two digits of an eight-digit colour are its alpha: 14 is 20 / 255, about 8%, and 29 is
 * 41 / 255, about 16%, so the accent's hover and active backgrounds let what lies below show
 * through. ACCENT_BG_OPAQUE equals ACCENT_BG laid over Z0_BG: for red, 22 + (132 - 22) × 31 / 255
 * is about 35, hex 23. It has to be worked out again when either of them changes. The colours are
 * typed as plain strings, so AppTheme fixes the keys, not the values.
 */
export const DarkTheme = {
  CONTROLS: {
    ACTIONS: {
      ACCENT_LIGHT_DEFAULT: '#84C5FD',
      ACCENT_LIGHT_HOVER: '#387DB9',
      ACCENT_LIGHT_ACTIVE: '#3C7EB7',
      ACCENT_DEFAULT: '#1481DD',
      ACCENT_HOVER: '#1272C2',
      ACCENT_HOVER_BG: '#1481DD14',
      ACCENT_ACTIVE: '#1067B1',
      ACCENT_ACTIVE_BG: '#1481DD29',
      DESTRUCTIVE_DEFAULT: '#DB5D5D',
      DESTRUCTIVE_HOVER: '#C15252',
      DESTRUCTIVE_HOVER_BG: '#DF4E4914',
      DESTRUCTIVE_ACTIVE: '#AF4A4A',
      DESTRUCTIVE_ACTIVE_BG: '#DB5D5D29',
      NEUTRAL_DEFAULT: '#515253',
      NEUTRAL_HOVER: '#444445',
      NEUTRAL_ACTIVE: '#3B3B3B',
      GRAY_DEFAULT: '#575A60',
      GRAY_HOVER: '#6C7179',
    },
    ACCENTS: {
      ERROR: '#F45651',
      ERROR_FOCUS: '#883833',
      WARNING: '#F4A351',
      WARNING_FOCUS: '#885F33',
      SUCCESS: '#72BC63',
      SUCCESS_FOCUS: '#4F7548',
      FOCUS: '#4E6481',
      FOCUS_LIGHT: '#47515D',
      RED: '#EF6D82',
      BLUE: '#81A5EE',
    },
    GRAYSCALE: controlsGrayscale('#FFFFFF'),
    BG: {
      Z4_BG: '#3A3A3A',
      TOOLTIP_BG: '#DFDEDE',
      SLIDER_BG: '#D6D6D6',
    },
    CONST: {
      GRAY_CLOUD: '#F6F6F6',
    },
  },
  CORE: {
    CONST: palette,
    Z_INDEX: {
      Z0_BG: '#161616',
      Z1_BG: '#2D2D2D',
      Z2_BG: '#343434',
      Z3_FOG: '#00000066',
      Z3_FOG_DENSE: '#000000A6',
      Z3_BG: '#323131',
      Z4_BG: '#3A3A3A',
    },
    GRAYSCALE: coreGrayscale('#FFFFFF'),
    THEME: {
      LINK: '#84C5FD',
      NEUTRAL: '#B2B2B2',
      NEUTRAL_BG: '#7C7E8033',
      ACCENT: '#84C5FD',
      ACCENT_BG: '#84C5FD1F',
      ACCENT_BG_OPAQUE: '#232B32',
      DESTRUCTIVE: '#DB5D5D',
      DESTRUCTIVE_BG: '#E5454538',
      ERROR: '#F45651',
      ERROR_BG: '#E52E4038',
      WARNING: '#F4A351',
      WARNING_BG: '#F4A35133',
      SUCCESS: '#72BC63',
      SUCCESS_BG: '#6AC64F2E',
      OVERLAY_BACKGROUND: '#00000066',
      WHITE_OVERLAY: '#FFFFFF52',
      NEUTRAL_DEFAULT: '#9FA1A352',
    },
    SHADOWS: {
      Z1_BS: border('#363534'),
      Z2_BS: border('#464645'),
      Z3_BS: border('#3E3D3C'),
      Z4_BS: border('#4E4E4E'),
    },
  },
  CONFERENCE_TOOLBAR: {
    ACCENT_DEFAULT: '#12324F',
    ACCENT_PRESSED: '#0E273E',
    ACCENT_LIGHT: '#84C5FD',
    NEUTRAL_DEFAULT: '#313030',
    NEUTRAL_PRESSED: '#262525',
    GRAY_SOLID: '#D4D4D4',
    ATTENTION_DEFAULT: '#522929',
    ATTENTION_PRESSED: '#361B1B',
  },
};

/** Every colour is #RRGGBB or #RRGGBBAA. */
export type AppTheme = typeof DarkTheme;
