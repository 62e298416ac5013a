export { calendarContext } from './context';
