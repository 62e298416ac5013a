import { getLogger } from '../util/logger';
import type { AnalyticsEvent } from './AnalyticsEvents';
import { AnalyticsSink } from './AnalyticsSink';

const logger = getLogger('modules/statistics/Statistics');

/** The library's one door to analytics. Nobody waits for an event, and none carries credentials. */
export class Statistics {
  static readonly analytics = new AnalyticsSink();

  static sendAnalytics(
    event: AnalyticsEvent | string,
    properties: Record<string, unknown> = {},
  ): void {
    this.analytics.sendEvent(event, properties);
  }

  static sendAnalyticsAndLog(
    event: AnalyticsEvent | string | undefined,
    properties: Record<string, unknown> = {},
  ): void {
    if (!event) {
      logger.warn('No event or event name given.');
      return;
    }
    logger.debug(JSON.stringify(typeof event === 'string' ? { name: event, properties } : event));
    this.sendAnalytics(event, properties);
  }
}
