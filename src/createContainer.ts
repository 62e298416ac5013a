import { LocalizationManager } from './localization';
import { Container } from './shared/container';
import { AppStateTracker, DevicePowerProvider } from './shared/device';
import { NavigationRef } from './shared/navigation';

/** Binds the services of a run. Each is made when it is first asked for. */
export function createContainer(): Container {
  const container = new Container();
  const { bind } = container;
  bind(LocalizationManager, () => new LocalizationManager());
  bind(NavigationRef, () => new NavigationRef());
  bind(AppStateTracker, () => new AppStateTracker());
  bind(DevicePowerProvider, () => new DevicePowerProvider());
  return container;
}
