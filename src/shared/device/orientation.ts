/*
 * Tells how the screen is turned and can lock it.
 */
import { useEffect } from 'react';
import { useWindowDimensions } from 'react-native';
import { lockOrientation } from '../platform';

export enum Orientation {
  Portrait = 'portrait',
  Landscape = 'landscape',
}

export function useOrientation() {
  const { width, height } = useWindowDimensions();
  // A square window counts as portrait.
  return width > height ? Orientation.Landscape : Orientation.Portrait;
}

/** Keeps the screen from turning while this is shown. */
export function LockOrientation({ orientation }: { orientation: `${Orientation}` }) {
  // What lockOrientation returns serves as the effect's cleanup, run on unmount and before another
  // orientation is locked.
  useEffect(() => lockOrientation(orientation), [orientation]);
  return null;
}
