/*
 * Declares the power consumption flags: enabled is on, enableSending off.
 */
import { createFeatureContext } from '../../shared/feature-contexts';

export const powerConsumptionContext = createFeatureContext()('powerConsumption')({
  enabled: true,
  enableSending: false,
});
