/*
 * Runs the module's services with no screens. The host is handed a `render` that, on its first
 * call, builds the container from the launch parameters, starts permissions, network and socket,
 * and leaves the services on `window.services` for a test to call. Error logging and translations
 * are set up before the host is started.
 */
import { createContainer } from '../../src/createContainer';
import type { LaunchParams } from '../../src/features/app-lifecycle';
import { initTranslations } from '../../src/localization';
import {
  BlobService,
  MeldoApi,
  NetworkManager,
  RestApiService,
  WebSocketManager,
  getFilePath,
} from '../../src/shared/api';
import { DevicePowerProvider } from '../../src/shared/device';
import { PermissionsManager, showPermissionAlert } from '../../src/shared/permissions';
import { SentryLogger } from '../../src/shared/reporting';

/** The services of a run and nothing else; the test calls them in the place of screens. */
function startServices({ url, pinCode }: LaunchParams) {
  const { get } = createContainer({ ...url, pinCode });
  get(PermissionsManager).start();
  get(NetworkManager).start();
  get(WebSocketManager).connect();
  return {
    api: get(MeldoApi),
    rest: get(RestApiService),
    socket: get(WebSocketManager),
    blobs: get(BlobService),
    network: get(NetworkManager),
    permissions: get(PermissionsManager),
    power: get(DevicePowerProvider),
    showPermissionAlert,
    getFilePath,
  };
}

declare global {
  interface Window {
    services: ReturnType<typeof startServices>;
    /** What a test keeps between its steps. */
    kept: unknown[];
  }
}

SentryLogger.init();
initTranslations();
window.kept = [];
window.host.start({
  render(launchParams: LaunchParams) {
    // `??=` keeps the services of the first render: a later one builds no second container and
    // opens no second connection, even with other launch parameters.
    window.services ??= startServices(launchParams);
    document.getElementById('root')!.append(document.createElement('p'));
  },
  unmount() {},
});
