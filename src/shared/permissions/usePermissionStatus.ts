/*
 * Gives a component the last known status of a permission and renders again when it changes,
 * without checking or asking.
 */
import { useCallback, useSyncExternalStore } from 'react';
import { useDependency } from '../container';
import {
  type PermissionKind,
  type PermissionStatus,
  PermissionsManager,
} from './PermissionsManager';

export function usePermissionStatus(kind: PermissionKind): PermissionStatus {
  const manager = useDependency(PermissionsManager);
  // Kept between renders, since React subscribes anew whenever this function is a different one.
  const subscribe = useCallback(
    (onChange: () => void) => manager.addEventListener(kind, onChange),
    [manager, kind],
  );
  return useSyncExternalStore(subscribe, () => manager.getStatus(kind));
}
