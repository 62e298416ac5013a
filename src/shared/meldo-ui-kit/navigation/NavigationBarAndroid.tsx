/*
 * Passes the colour on after mounting and whenever either prop changes; it draws nothing.
 */
import { useEffect } from 'react';
import { hostModules } from '../../platform';

/** Colours the system's navigation bar. */
export function NavigationBarAndroid({ color, light }: { color: string; light?: boolean }) {
  useEffect(() => {
    // The host may lack this module, in which case nothing is set.
    hostModules.NavigationBarModule?.setColor(color, light);
  }, [color, light]);
  return null;
}
