export { ActionButton } from './ActionButton';
export { Badge } from './Badge';
export { Button } from './Button';
export { ButtonTypes } from './ButtonTypes';
export { Island } from './Island';
export { Loader } from './Loader';
