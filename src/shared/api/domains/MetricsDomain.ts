/*
 * Posts metrics events, connection records and power summaries, each to its own endpoint. The last
 * two take records of any shape, so the compiler does not check their fields.
 */
import { endpoints } from '../../../../contract/endpoints';
import type { MetricsEvent } from '../../../../contract/records';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

export class MetricsDomain extends BaseMeldoDomain {
  postMetrics(event: MetricsEvent) {
    return callEndpoint(this.restApiService, endpoints.metrics.postMetrics, { body: event });
  }

  postConnection(record: Record<string, unknown>) {
    return callEndpoint(this.restApiService, endpoints.metrics.postConnection, { body: record });
  }

  postPowerConsumption(summary: Record<string, unknown>) {
    return callEndpoint(this.restApiService, endpoints.metrics.postPowerConsumption, {
      body: summary,
    });
  }
}
