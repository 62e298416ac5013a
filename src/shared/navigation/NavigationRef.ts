import { createNavigationContainerRef } from '@react-navigation/native';
import type { NavigationContainerRef, ParamListBase } from '@react-navigation/native';
import { Deferred, Lock } from '../utilities';

type NavigationContainer = NavigationContainerRef<ParamListBase>;

/** Navigation from outside the screens. A step waits until there is a navigator to take it. */
export class NavigationRef {
  readonly ref = createNavigationContainerRef<ParamListBase>();
  private readonly readyDeferred = new Deferred();
  private readonly refLock = new Lock();

  constructor() {
    this.refLock.lock();
  }

  get current(): NavigationContainer | null {
    return this.ref.current;
  }

  /** The navigation container's ref callback. */
  readonly bindRef = (container: NavigationContainer | null): void => {
    this.ref.current = container;
    if (!container) {
      this.refLock.lock();
    } else if (container.isReady()) {
      this.refLock.unlock();
    } else {
      // The container is attached a moment before its navigator, and would drop a step till then.
      container.addListener('ready', () => this.refLock.unlock());
    }
  };

  async navigate(route: string, params?: object): Promise<void> {
    const container = await this.waitForContainer();
    container.navigate(route, params);
  }

  /** Replaces the whole stack by that one route. */
  async reset(route: string, params?: object): Promise<void> {
    const container = await this.waitForContainer();
    container.reset({ index: 0, routes: [{ name: route, params }] });
  }

  /** Resolves once the first screen is there. */
  waitForReady(): Promise<void> {
    return this.readyDeferred.unwrap();
  }

  markAsReady(): void {
    this.readyDeferred.resolve();
  }

  private async waitForContainer(): Promise<NavigationContainer> {
    while (!this.current || this.refLock.isLocked) await this.refLock.waitForUnlock();
    return this.current;
  }
}
