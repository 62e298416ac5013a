export { roomAccessReminderContext } from './context';
