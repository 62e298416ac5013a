export { Avatar } from './Avatar';
export { CascadeAvatarBlock, type CascadeUser } from './CascadeAvatarBlock';
export { getAvatarBorderColor, getAvatarColor, getAvatarLabel } from './avatarLabel';
export { Size, useAvatarUrl } from './avatarUrl';
