export {
  BaseMdButton,
  type ButtonAppearance,
  type ButtonState,
  type MdButtonBaseProps,
} from './BaseMdButton';
export { BUTTON_RADIUS, DISABLED_OPACITY, LOADING_OPACITY } from './sizes';
