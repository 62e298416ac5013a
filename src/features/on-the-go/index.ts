export { setOnTheGo } from './actions';
