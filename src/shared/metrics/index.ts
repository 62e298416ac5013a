export { Locations, MetricsAction, MetricsCategories } from './metricsActions';
export { MetricsService } from './MetricsService';
export { mapToAggregatedStats, StatsBuffer } from './StatsBuffer';
export type { AggregatedStats } from './StatsBuffer';
export {
  mapUserActivityToActivityEvent,
  UserActivityMetricsService,
} from './UserActivityMetricsService';
