import { getLogger } from '../util/logger';
import type { AnalyticsEvent } from './AnalyticsEvents';

const logger = getLogger('modules/statistics/AnalyticsSink');

/** Where analytics events end: in the log, unless the app wants none. */
export class AnalyticsSink {
  private permanentProperties: Record<string, unknown> = {};
  private isDisposed = false;

  /** They go with every later event. */
  addPermanentProperties(properties: Record<string, unknown>): void {
    this.permanentProperties = { ...this.permanentProperties, ...properties };
  }

  sendEvent(event: AnalyticsEvent | string, properties: Record<string, unknown> = {}): void {
    if (this.isDisposed) return;
    const record = typeof event === 'string' ? { name: event, attributes: properties } : event;
    logger.info(JSON.stringify({ ...this.permanentProperties, ...record }));
  }

  dispose(): void {
    this.isDisposed = true;
    this.permanentProperties = {};
  }
}
