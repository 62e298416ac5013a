import { MetricsService } from '../../shared/metrics';
import { createActionListener } from '../../shared/store';
import { fetchApplicationContext } from './asyncActions';
import { localParticipantAnonymousIdSelector } from './selectors';

export const syncAppContextWithMetricsListener = createActionListener({
  trigger: fetchApplicationContext.fulfilled,
  effect: ({ payload: { user, domain } }, { getState, getDependency }) => {
    const metrics = getDependency(MetricsService);
    const anonymousId = localParticipantAnonymousIdSelector(getState());
    if (user) metrics.setUserId(user.key);
    else if (anonymousId) metrics.setAnonymousId(anonymousId);
    metrics.setDomainName(domain?.friendlyName);
  },
});

export const appContextActionListeners = [syncAppContextWithMetricsListener];
