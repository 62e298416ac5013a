export { createSessionHallSelectors } from './createSessionHallSelectors';
