export { PulseAnimation } from './animation';
export {
  Avatar,
  CascadeAvatarBlock,
  Size,
  getAvatarBorderColor,
  getAvatarColor,
  getAvatarLabel,
  useAvatarUrl,
} from './avatar';
export {
  BUTTON_RADIUS,
  BubbleElement,
  MdActionButton,
  MdButton,
  MdOverlayButton,
  MdToolbarButton,
} from './buttons';
export { ActionButton, Badge, Button, ButtonTypes, Island, Loader } from './components';
export { Icon, type IconName, getIconComponent, iconComponents, isIconComponent } from './icons';
export * from './themes';
export { type FontStyleName, factor } from './typography';
