/*
 * Creates the conferenceFeedback feature context from a value in which enabled is false.
 */
import { createFeatureContext } from '../../shared/feature-contexts';

export const conferenceFeedbackContext = createFeatureContext()('conferenceFeedback')({
  enabled: false,
});
