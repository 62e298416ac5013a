export { Avatar } from './Avatar';
export { CascadeAvatarBlock } from './CascadeAvatarBlock';
export { getAvatarBorderColor, getAvatarColor, getAvatarLabel } from './avatarLabel';
export { Size, useAvatarUrl } from './avatarUrl';
