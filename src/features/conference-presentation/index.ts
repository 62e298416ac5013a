export { conferencePresentationContext } from './context';
