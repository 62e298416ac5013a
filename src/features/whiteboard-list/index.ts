export { WhiteboardEnabledGate, whiteboardListContext } from './context';
