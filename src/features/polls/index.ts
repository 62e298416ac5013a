export { pollsContext, usePollsEnabled } from './context';
