import { useEffect, useRef } from 'react';
import { backKey } from '../../platform';

/**
 * Takes the back key while the component is there. Handlers of later components are asked first;
 * one that answers true has dealt with the press.
 */
export function useBackHandler(handler: () => boolean) {
  // React 19.2.3's own useEffectEvent keeps the first handler for good inside memo and forwardRef.
  const latestHandler = useRef(handler);
  useEffect(() => {
    latestHandler.current = handler;
  });
  // Registered once: a component that draws again must not get ahead of those above it.
  useEffect(() => backKey.addHandler(() => latestHandler.current()), []);
}
