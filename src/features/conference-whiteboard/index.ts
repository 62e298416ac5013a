export { conferenceWhiteboardContext } from './context';
