export { NavigationRef } from './NavigationRef';
export * from './routes';
