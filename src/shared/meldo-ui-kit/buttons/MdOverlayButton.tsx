/*
 * Passes the caller's props to the base button and sets the four colours after them, so the
 * theme's choice wins.
 */
import { useAppTheme } from '../themes';
import { BaseMdButton, type MdButtonBaseProps } from './base';

/** The translucent button over video. */
export function MdOverlayButton(props: MdButtonBaseProps) {
  const { CONTROLS, CORE } = useAppTheme();
  // The pressed fill is black at 0x99 / 0xFF = 60% opacity, so the video still shows through.
  return (
    <BaseMdButton
      {...props}
      background={CORE.Z_INDEX.Z3_FOG}
      pressedBackground="#00000099"
      foreground={CONTROLS.GRAYSCALE.G80}
      stripeColor={CONTROLS.GRAYSCALE.G8}
    />
  );
}
