/*
 * Gives the base button a solid fill in one of three colours. Each colour sets its own fills and
 * foreground, while the stripes are the same for all three. State plays no part here: it passes
 * through to the base, which handles it.
 */
import { type AppTheme, useAppTheme } from '../themes';
import { BaseMdButton, type ButtonAppearance, type MdButtonBaseProps } from './base';

type Color = 'neutral' | 'accent' | 'destructive';

function getAppearance({ CONTROLS }: AppTheme, color: Color): ButtonAppearance {
  const { ACTIONS, CONST, GRAYSCALE } = CONTROLS;
  const stripeColor = GRAYSCALE.G8;
  // There is no default branch. Under strict null checks the return type makes the compiler object
  // when a new Color is added without a case.
  switch (color) {
    case 'accent':
      return {
        background: ACTIONS.ACCENT_DEFAULT,
        pressedBackground: ACTIONS.ACCENT_ACTIVE,
        foreground: CONST.GRAY_CLOUD,
        stripeColor,
      };
    case 'destructive':
      return {
        background: ACTIONS.DESTRUCTIVE_DEFAULT,
        pressedBackground: ACTIONS.DESTRUCTIVE_ACTIVE,
        foreground: CONST.GRAY_CLOUD,
        stripeColor,
      };
    case 'neutral':
      return {
        background: ACTIONS.NEUTRAL_DEFAULT,
        pressedBackground: ACTIONS.NEUTRAL_ACTIVE,
        foreground: GRAYSCALE.G80,
        stripeColor,
      };
  }
}

/** The filled button of forms and sheets. */
export function MdButton({ color = 'neutral', ...rest }: MdButtonBaseProps & { color?: Color }) {
  return <BaseMdButton {...rest} {...getAppearance(useAppTheme(), color)} />;
}
