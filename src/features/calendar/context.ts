import { createFeatureContext } from '../../shared/feature-contexts';

export const calendarContext = createFeatureContext()('calendars')({
  enabled: false,
});
