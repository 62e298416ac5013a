import type { ViewStyle } from 'react-native';
import { platformIsIOS } from '../../device';
import type { AppTheme } from './DarkTheme';
import { controlsGrayscale, coreGrayscale } from './grayscale';
import * as palette from './palette';

function shadow(
  elevation: number,
  shadowColor: string,
  shadowOpacity: number,
  shadowRadius: number,
): ViewStyle {
  return platformIsIOS()
    ? { shadowColor, shadowOpacity, shadowRadius, shadowOffset: { width: 0, height: 1 } }
    : { elevation };
}

export const LightTheme: AppTheme = {
  CONTROLS: {
    ACTIONS: {
      ACCENT_LIGHT_DEFAULT: '#1481DD',
      ACCENT_LIGHT_HOVER: '#1272C2',
      ACCENT_LIGHT_ACTIVE: '#1067B1',
      ACCENT_DEFAULT: '#1481DD',
      ACCENT_HOVER: '#1272C2',
      ACCENT_HOVER_BG: '#1481DD14',
      ACCENT_ACTIVE: '#1067B1',
      ACCENT_ACTIVE_BG: '#1481DD29',
      DESTRUCTIVE_DEFAULT: '#DF4E49',
      DESTRUCTIVE_HOVER: '#C44540',
      DESTRUCTIVE_HOVER_BG: '#DF4E4914',
      DESTRUCTIVE_ACTIVE: '#B23E3A',
      DESTRUCTIVE_ACTIVE_BG: '#DF4E4929',
      NEUTRAL_DEFAULT: '#ECECED',
      NEUTRAL_HOVER: '#E0E1E2',
      NEUTRAL_ACTIVE: '#D9D9DA',
      GRAY_DEFAULT: '#A3ABBA',
      GRAY_HOVER: '#797F8B',
    },
    ACCENTS: {
      ERROR: '#F24646',
      ERROR_FOCUS: '#F9A9A4',
      WARNING: '#FB9043',
      WARNING_FOCUS: '#FDC095',
      SUCCESS: '#46B630',
      SUCCESS_FOCUS: '#A3DA97',
      FOCUS: '#CCE2FF',
      FOCUS_LIGHT: '#E7F0FD',
      RED: '#F24661',
      BLUE: '#4669F2',
    },
    GRAYSCALE: controlsGrayscale('#000000'),
    BG: {
      Z4_BG: '#FFFFFF',
      TOOLTIP_BG: '#222222',
      SLIDER_BG: '#D6D6D6',
    },
    CONST: {
      GRAY_CLOUD: '#F6F6F6',
    },
  },
  CORE: {
    CONST: palette,
    Z_INDEX: {
      Z0_BG: '#F0F0F0',
      Z1_BG: '#FFFFFF',
      Z2_BG: '#FFFFFF',
      Z3_FOG: '#00000033',
      Z3_FOG_DENSE: '#00000066',
      Z3_BG: '#FFFFFF',
      Z4_BG: '#FFFFFF',
    },
    GRAYSCALE: coreGrayscale('#000000'),
    THEME: {
      LINK: '#3679B2',
      NEUTRAL: '#4D4D4D',
      NEUTRAL_BG: '#9FA1A333',
      ACCENT: '#1481DD',
      ACCENT_BG: '#1481DD1A',
      ACCENT_BG_OPAQUE: '#DAE5EE',
      DESTRUCTIVE: '#DF4E49',
      DESTRUCTIVE_BG: '#DF4E491F',
      ERROR: '#F24646',
      ERROR_BG: '#F246461A',
      WARNING: '#FB9043',
      WARNING_BG: '#F4A35129',
      SUCCESS: '#46B630',
      SUCCESS_BG: '#46B63029',
      OVERLAY_BACKGROUND: '#00000066',
      WHITE_OVERLAY: '#FFFFFF52',
      NEUTRAL_DEFAULT: '#9FA1A333',
    },
    SHADOWS: {
      Z1_BS: shadow(3, '#000', 0.05, 6),
      Z2_BS: shadow(2, '#000', 0.05, 6),
      Z3_BS: shadow(1, '#000', 0.1, 2),
      Z4_BS: shadow(4, '#ffffff', 0.4, 2),
    },
  },
  CONFERENCE_TOOLBAR: {
    ACCENT_DEFAULT: '#CEDFED',
    ACCENT_PRESSED: '#B9C9D5',
    ACCENT_LIGHT: '#1481DD',
    NEUTRAL_DEFAULT: '#D9DADB',
    NEUTRAL_PRESSED: '#C3C4C5',
    GRAY_SOLID: '#333333',
    ATTENTION_DEFAULT: '#522929',
    ATTENTION_PRESSED: '#361B1B',
  },
};
