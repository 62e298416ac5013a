import type { MeldoApi } from '../api';
import { deviceInfo } from '../platform';
import { ignoreUnhandledRejection } from '../utilities';
import {
  type MetricsAction,
  metricAction2MetricCategory,
  metricActionNameOverrides,
} from './metricsActions';

/** Tells the service's analytics what people use. Nobody waits for it, and nobody sees it fail. */
export class MetricsService {
  /** The app and the phone it runs on. */
  readonly userAgent: string;
  private readonly appVersion = deviceInfo.getAppVersion();
  private isAuthenticated = false;
  private userId: string | undefined;
  private anonymousId: string | undefined;
  private roomName: string | undefined;
  private domainName: string | undefined;

  constructor(private readonly meldoApi: MeldoApi) {
    const app = `${deviceInfo.getAppId()}/${this.appVersion}`;
    const system = `${deviceInfo.getSystemName()} ${deviceInfo.getSystemVersion()}`;
    const phone = `${deviceInfo.getBrand()} ${deviceInfo.getModel()}`;
    this.userAgent = `${app} (${system}; ${phone})`;
  }

  setUserId(userId: string) {
    this.userId = userId;
    this.isAuthenticated = true;
  }

  setAnonymousId(anonymousId: string) {
    this.anonymousId = anonymousId;
    this.isAuthenticated = false;
  }

  setRoomName(roomName: string) {
    this.roomName = roomName;
  }

  setDomainName(domainName: string | undefined) {
    this.domainName = domainName;
  }

  /** The given variables go before those that every event carries. */
  send(
    action: MetricsAction,
    stringVariables?: Record<string, string>,
    integerVariables?: Record<string, number>,
  ) {
    const event = {
      action: metricActionNameOverrides[action] ?? action,
      metricPrefix: metricAction2MetricCategory[action],
      stringVariables: { ...this.describeSender(), ...stringVariables },
      integerVariables,
    };
    ignoreUnhandledRejection(this.meldoApi.metrics.postMetrics(event));
  }

  sendLocalConnectionStats(stats: Record<string, unknown>) {
    ignoreUnhandledRejection(this.meldoApi.metrics.postConnection(stats));
  }

  private describeSender(): Record<string, string> {
    const variables = {
      isAuthenticated: String(this.isAuthenticated),
      userId: this.userId,
      roomName: this.roomName,
      anonymousId: this.anonymousId,
      domainName: this.domainName,
      appVersion: this.appVersion,
      platform: 'android',
      userAgent: this.userAgent,
    };
    const known = Object.entries(variables).filter(
      (variable): variable is [string, string] => variable[1] !== undefined,
    );
    return Object.fromEntries(known);
  }
}
