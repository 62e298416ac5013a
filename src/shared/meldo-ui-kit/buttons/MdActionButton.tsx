/*
 * Gives the base button a look without a fill at rest, in one of three colours. The theme, colour
 * and state are turned into the four colours that the base needs, and these are spread last so
 * that they win over the caller's props.
 */
import { type AppTheme, useAppTheme } from '../themes';
import {
  BaseMdButton,
  type ButtonAppearance,
  type ButtonState,
  type MdButtonBaseProps,
} from './base';

type Color = 'neutral' | 'accent' | 'destructive';

function getAppearance(
  { CONTROLS: { ACTIONS, GRAYSCALE } }: AppTheme,
  color: Color,
  state: ButtonState,
): ButtonAppearance {
  const [pressedBackground, foreground] = {
    neutral: [GRAYSCALE.G8, GRAYSCALE.G80] as const,
    accent: [ACTIONS.ACCENT_ACTIVE_BG, ACTIONS.ACCENT_LIGHT_DEFAULT] as const,
    destructive: [ACTIONS.DESTRUCTIVE_ACTIVE_BG, ACTIONS.DESTRUCTIVE_DEFAULT] as const,
  }[color];
  // A loading button can't be pressed, so the pressed colour is free to serve as its fill;
  // otherwise the background is fully transparent.
  return {
    background: state === 'loading' ? pressedBackground : '#00000000',
    pressedBackground,
    foreground,
    stripeColor: pressedBackground,
  };
}

/** The borderless button of tool rows and headers. */
export function MdActionButton({
  color = 'neutral',
  state = 'default',
  ...rest
}: MdButtonBaseProps & { color?: Color }) {
  return <BaseMdButton {...rest} state={state} {...getAppearance(useAppTheme(), color, state)} />;
}
