/*
 * Creates the statistics context, enabled, but with device info logging off.
 */
import { createFeatureContext } from '../../shared/feature-contexts';

export const conferenceStatisticsContext = createFeatureContext()('conferenceStatistics')({
  enabled: true,
  enableDeviceInfoLogging: false,
});
