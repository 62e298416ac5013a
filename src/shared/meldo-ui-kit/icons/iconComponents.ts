/*
 * Merges the icon tables into one lookup and derives from its keys the type of valid names, the
 * check for a name and the lookup with a fallback.
 */
import { MeldoLogo } from './MeldoLogo';
import { SvgAEmpty } from './SvgAEmpty';
import { actionIcons } from './actionIcons';
import { arrowIcons } from './arrowIcons';
import { businessIcons } from './businessIcons';
import { communicationIcons } from './communicationIcons';
import { deviceIcons } from './deviceIcons';
import { documentIcons } from './documentIcons';
import type { IconComponent } from './drawIcons';
import { drawingIcons } from './drawingIcons';
import { gridIcons } from './gridIcons';
import { mediaIcons } from './mediaIcons';
import { mediaStateIcons } from './mediaStateIcons';
import { menuIcons } from './menuIcons';
import { natureIcons } from './natureIcons';
import { peopleIcons } from './peopleIcons';
import { productIcons } from './productIcons';
import { securityIcons } from './securityIcons';
import { signIcons } from './signIcons';
import { sportIcons } from './sportIcons';
import { textIcons } from './textIcons';
import { timeIcons } from './timeIcons';
import { toolIcons } from './toolIcons';

/**
 * On equal keys the later table would win; the category prefix, as in text/aBold, keeps tables
 * with different categories apart. MeldoLogo goes without a prefix.
 */
export const iconComponents = {
  ...mediaStateIcons,
  ...actionIcons,
  ...textIcons,
  ...arrowIcons,
  ...deviceIcons,
  ...drawingIcons,
  ...mediaIcons,
  ...peopleIcons,
  ...securityIcons,
  ...signIcons,
  ...timeIcons,
  ...documentIcons,
  ...communicationIcons,
  ...toolIcons,
  ...natureIcons,
  ...menuIcons,
  ...gridIcons,
  ...businessIcons,
  ...productIcons,
  ...sportIcons,
  MeldoLogo,
};

export type IconName = keyof typeof iconComponents;

/**
 * Looks at own keys only, so a name such as toString isn't taken for an icon through the
 * prototype.
 */
export const isIconComponent = (name: string): name is IconName =>
  Object.hasOwn(iconComponents, name);

/**
 * Gives a component for every input, so callers can render the result without a check.
 */
export const getIconComponent = (name?: string): IconComponent =>
  name !== undefined && isIconComponent(name) ? iconComponents[name] : SvgAEmpty;
