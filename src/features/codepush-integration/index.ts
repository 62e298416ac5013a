export { initCodePush } from './actions';
