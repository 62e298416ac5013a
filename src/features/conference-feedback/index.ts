export { conferenceFeedbackContext } from './context';
