import type { TextStyle } from 'react-native';
import { platformIsIOS } from '../../device';

type Face = 'Regular' | 'Medium' | 'Bold';

const style = (face: Face, fontSize: number, lineHeight?: number): TextStyle => ({
  fontFamily: `Inter-${face}`,
  fontStyle: 'normal',
  fontSize,
  ...(lineHeight !== undefined && { lineHeight }),
});

const fontWeight = platformIsIOS() ? '500' : 'medium';

const fontStyles = {
  bodyLMedium: { ...style('Medium', 20, 24), fontWeight },
  bodySMedium: { ...style('Medium', 16, 20), fontWeight },
  bodyMRegular: style('Regular', 16, 22),
} satisfies Record<string, TextStyle>;

const fontStylesMobileUi = {
  controlsRegular16: style('Regular', 16, 20),
  controlsButtonsRegular16: style('Regular', 16, 24),
  controlsMedium14: style('Medium', 14, 16),
  controlRegular15: style('Regular', 15, 20),
  bodyRegular12: style('Regular', 12, 16),
  bodyRegular14: style('Regular', 14, 18),
  bodyRegular16: style('Regular', 16, 20),
  bodyRegular18: style('Regular', 18, 22),
  bodyMedium14: style('Medium', 14, 18),
  bodyMedium16: style('Medium', 16, 20),
  bodyBold16: style('Bold', 16, 20),
  headerMedium26: style('Medium', 26, 36),
  headerMedium22: style('Medium', 22, 28),
  headerMedium20: style('Medium', 20, 26),
} satisfies Record<string, TextStyle>;

const fontStylesMeldoUI = {
  headerL16Regular: style('Regular', 16, 24),
  headerM14Medium: style('Medium', 14, 18),
  headerUppercase12Medium: style('Medium', 12, 20),
  bodyL16Regular: style('Regular', 16, 20),
  bodyM14Regular: style('Regular', 14, 16),
  bodyS12Regular: style('Regular', 12, 16),
  buttonLText16Medium: style('Medium', 16, 24),
  buttonM16Bold: style('Bold', 16, 20),
  buttonS14Medium: style('Medium', 14, 20),
  buttonMedium18: style('Medium', 18, 28),
  captionXLNumber20Regular: style('Regular', 20, 24),
  captionLNumber18Regular: style('Regular', 18, 22),
  captionMNumber18Regular: style('Regular', 16, 20),
  captionSNumber18Regular: style('Regular', 14, 14),
  captionLCounter16Bold: style('Bold', 16),
  captionMCounter14Bold: style('Bold', 14),
  captionSCounter12Bold: style('Bold', 12),
} satisfies Record<string, TextStyle>;

const allStyles = { ...fontStyles, ...fontStylesMobileUi, ...fontStylesMeldoUI };

export type FontStyleName = keyof typeof allStyles;

/** The text style of that name, to be merged into a component's own. */
export const factor = (name: FontStyleName): TextStyle => allStyles[name];
