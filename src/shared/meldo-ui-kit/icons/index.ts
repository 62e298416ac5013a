export { Icon } from './Icon';
export { type IconName, getIconComponent, iconComponents, isIconComponent } from './iconComponents';
