/*
 * Decides how the services of a run are made and which of them they are given. The server address,
 * session token and PIN code enter here and are passed to the constructors that need them, so no
 * service has to look them up. A factory reaches other services through get, which leads from
 * MeldoApi down to the socket, REST and blob services, for example. The store is no part of this:
 * createStore binds its own service to the same container afterwards.
 */
import { SYSTEM_SOCKET_PATH } from '../contract/systemSocket';
import { createFeatureContextManager } from './createFeatureContextManager';
import { LocalizationManager } from './localization';
import {
  BlobService,
  MeldoApi,
  NetworkManager,
  RestApiService,
  WebSocketManager,
} from './shared/api';
import { Container } from './shared/container';
import { AppStateTracker, DevicePowerProvider } from './shared/device';
import { FeatureContextManager } from './shared/feature-contexts';
import { MetricsService, UserActivityMetricsService } from './shared/metrics';
import { NavigationRef } from './shared/navigation';
import { NotificationChannel, NotificationsVisibility, SnackbarChannel } from './shared/notices';
import { PermissionsManager } from './shared/permissions';
import { MeldoRtk } from './shared/rtk';
import { SoundPlayer } from './shared/sounds';

/**
 * All three may be absent, which is why createContainer can also be called without arguments.
 */
interface ServiceAccess {
  serverURL?: string;
  sessionToken?: string;
  pinCode?: string;
}

/** Binds the services of a run. Each is made when it is first asked for. */
export function createContainer({
  serverURL,
  sessionToken,
  pinCode,
}: ServiceAccess = {}): Container {
  const container = new Container();
  // Taken off its object, bind is called without a receiver, so it has to work without `this`.
  const { bind } = container;
  bind(FeatureContextManager, createFeatureContextManager);
  bind(LocalizationManager, () => new LocalizationManager());
  bind(NetworkManager, () => new NetworkManager());
  bind(RestApiService, () => new RestApiService(serverURL, sessionToken, pinCode));
  // PermissionsManager is bound further down. That is fine, as the factory runs when the service
  // is asked for and not at this line; a circle of such requests, however, could not be resolved.
  bind(BlobService, get => new BlobService(serverURL, sessionToken, get(PermissionsManager)));
  bind(
    WebSocketManager,
    get =>
      new WebSocketManager(
        getSystemSocketAddress(serverURL),
        sessionToken ?? '',
        get(NetworkManager),
      ),
  );
  bind(MeldoApi, get => new MeldoApi(get(WebSocketManager), get(RestApiService), get(BlobService)));
  bind(MetricsService, get => new MetricsService(get(MeldoApi)));
  bind(UserActivityMetricsService, get => new UserActivityMetricsService(get(MeldoApi)));
  bind(NavigationRef, () => new NavigationRef());
  bind(AppStateTracker, () => new AppStateTracker());
  bind(PermissionsManager, get => new PermissionsManager(get(AppStateTracker)));
  bind(MeldoRtk, get => new MeldoRtk(serverURL, sessionToken, get(NetworkManager)));
  bind(SoundPlayer, () => new SoundPlayer());
  bind(NotificationsVisibility, get => new NotificationsVisibility(get(AppStateTracker)));
  bind(NotificationChannel, get => new NotificationChannel(get(NotificationsVisibility)));
  bind(SnackbarChannel, get => new SnackbarChannel(get(NotificationsVisibility)));
  bind(DevicePowerProvider, () => new DevicePowerProvider());
  return container;
}

/** The service accepts the socket over TLS only, whatever the address of the API begins with. */
export function getSystemSocketAddress(serverURL: string | undefined): string {
  // Leaves early because replace would throw on undefined.
  if (!serverURL) return '';
  return serverURL.replace(/^(https?:?(\/\/)?|\/\/)/, 'wss://') + SYSTEM_SOCKET_PATH;
}
