/*
 * Creates the context of the presentation feature, with `enabled` set to false.
 */
import { createFeatureContext } from '../../shared/feature-contexts';

export const conferencePresentationContext = createFeatureContext()('conferencePresentation')({
  enabled: false,
});
