import { NetworkManager, WebSocketManager } from './shared/api';
import type { Container, DependencyKey } from './shared/container';
import { AppStateTracker } from './shared/device';
import { NotificationChannel, NotificationsVisibility, SnackbarChannel } from './shared/notices';
import { PermissionsManager } from './shared/permissions';
import { SentryLogger } from './shared/reporting';
import { MeldoRtk } from './shared/rtk';
import { SoundPlayer } from './shared/sounds';
import { createAsyncThunk } from './shared/store';

type Disposable = { dispose: () => unknown };

/** The services that hold something of the device or the network, in the order of their end. */
const disposables: DependencyKey<Disposable>[] = [
  NetworkManager,
  WebSocketManager,
  AppStateTracker,
  PermissionsManager,
  MeldoRtk,
  SoundPlayer,
  NotificationsVisibility,
  NotificationChannel,
  SnackbarChannel,
];

export const stopApp = createAsyncThunk('stopApp', async (_arg: void, { extra }) => {
  disposeAll(extra.getDependency, disposables);
});

/** None waits for another, and none is left out because another one failed. */
export function disposeAll(
  getDependency: Container['get'],
  services: readonly DependencyKey<Disposable>[],
): void {
  for (const service of services) {
    const dispose = async () => getDependency(service).dispose();
    dispose().catch(error => SentryLogger.logError(error));
  }
}
