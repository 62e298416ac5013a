export { Icon, type IconProps } from './Icon';
export type { IconComponent } from './drawIcons';
export { type IconName, getIconComponent, iconComponents, isIconComponent } from './iconComponents';
