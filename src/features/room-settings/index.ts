export { roomSettingsContext, useCanDisableAnonymousAccess } from './context';
