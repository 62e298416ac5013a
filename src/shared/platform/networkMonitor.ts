import { addEventListener, configure } from '@react-native-community/netinfo';
import type { NetworkMonitor } from './types';

// Or it would ask a stranger's server every minute whether the internet is there.
configure({ reachabilityShouldRun: () => false });

export const networkMonitor: NetworkMonitor = {
  addListener: callback =>
    addEventListener(({ isConnected, type, details }) => {
      if (isConnected === null) return;
      callback({ isConnected, type, isMetered: details?.isConnectionExpensive ?? false });
    }),
};
