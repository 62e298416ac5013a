import { useMemo } from 'react';
import type { ReactNode } from 'react';
import { AppLocationContext } from '../../../shared/device';
import { useAppSelector } from '../../../shared/store';
import { launchServerUrlSelector } from '../selectors';

export function AppLocationProvider({ children }: { children?: ReactNode }) {
  const serverURL = useAppSelector(launchServerUrlSelector);
  const location = useMemo(() => ({ serverURL }), [serverURL]);
  return <AppLocationContext value={location}>{children}</AppLocationContext>;
}
