export { kioskContext, useKioskEnabled } from './context';
