export { formatNumberWithSpaces, formatToDigits } from './digits';
export { hashStringToInt } from './hashStringToInt';
export { isValidEmail } from './isValidEmail';
export { normalizeAccents } from './normalizeAccents';
export { parseUrl } from './parseUrl';
