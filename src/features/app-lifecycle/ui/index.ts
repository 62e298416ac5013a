export { AppLocationProvider } from './AppLocationProvider';
