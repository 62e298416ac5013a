/*
 * Declares the room access reminder flag, off by default.
 */
import { createFeatureContext } from '../../shared/feature-contexts';

export const roomAccessReminderContext = createFeatureContext()('roomAccessReminder')({
  enabled: false,
});
