/*
 * Turns the container's events into breadcrumbs that name the screen left and the screen reached,
 * with the last name kept in a ref between renders.
 */
import { useMemo, useRef } from 'react';
import type { NavigationContainerRef, ParamListBase } from '@react-navigation/native';
import { addBreadcrumb } from '@sentry/core';

type ContainerReference = {
  readonly current: Pick<NavigationContainerRef<ParamListBase>, 'getCurrentRoute'> | null;
};

/** Leaves a trail of screens in the reports: names only, since parameters may hold a PIN. */
export function useNavigationLogger(container: ContainerReference) {
  const previousScreen = useRef<string>(undefined);
  return useMemo(() => {
    const recordScreen = () => {
      const screen = container.current?.getCurrentRoute()?.name;
      // New parameters on the same screen leave no crumb, nor does a container without a route
      // yet.
      if (!screen || screen === previousScreen.current) return;
      addBreadcrumb({
        type: 'navigation',
        category: 'navigation',
        data: { from: previousScreen.current, to: screen },
      });
      previousScreen.current = screen;
    };
    // One function serves both events: the first screen is recorded with `from` undefined.
    return { onReady: recordScreen, onStateChange: recordScreen };
  }, [container]);
}
