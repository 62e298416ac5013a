/*
 * Creates the context of the whiteboard feature, with `enabled` set to false.
 */
import { createFeatureContext } from '../../shared/feature-contexts';

export const conferenceWhiteboardContext = createFeatureContext()('conferenceWhiteboard')({
  enabled: false,
});
