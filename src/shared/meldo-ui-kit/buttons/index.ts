export { BubbleElement } from './BubbleElement';
export { MdActionButton } from './MdActionButton';
export { MdButton } from './MdButton';
export { MdOverlayButton } from './MdOverlayButton';
export { MdToolbarButton } from './MdToolbarButton';
export { BUTTON_RADIUS } from './base';
