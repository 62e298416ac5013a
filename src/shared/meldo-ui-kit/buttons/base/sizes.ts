/*
 * Holds the measures of the three button sizes. A helper turns a height, a gap, a font and three
 * paddings into styles for the three layouts, from which the base button picks by size and layout.
 */
import type { FontStyleName } from '../../typography';

export type ButtonSize = 'large' | 'regular' | 'small';

export const BUTTON_RADIUS: Record<ButtonSize, number> = { large: 10, regular: 10, small: 8 };
export const ICON_SIZE: Record<ButtonSize, number> = { large: 36, regular: 28, small: 24 };
export const DISABLED_OPACITY = 0.5;
export const LOADING_OPACITY = 0.6;

/**
 * Height, padding and icon size depend on each other: large is 10 + 36 + 10 = 56, regular 10 + 28
 * + 10 = 48, small 8 + 24 + 8 = 40. Change them together.
 */
const sizeStyle = (
  size: ButtonSize,
  height: number,
  gap: number,
  text: FontStyleName,
  [vertical, iconSide, textSide]: [number, number, number],
) => ({
  base: { height, borderRadius: BUTTON_RADIUS[size] },
  inner: { gap },
  text,
  iconOnly: { padding: vertical },
  textOnly: { paddingVertical: vertical, paddingHorizontal: textSide },
  iconAndText: { paddingVertical: vertical, paddingLeft: iconSide, paddingRight: textSide },
});

export const SIZE_STYLES = {
  large: sizeStyle('large', 56, 8, 'buttonMedium18', [10, 20, 24]),
  regular: sizeStyle('regular', 48, 8, 'buttonMedium18', [10, 16, 20]),
  small: sizeStyle('small', 40, 6, 'buttonLText16Medium', [8, 12, 16]),
};
