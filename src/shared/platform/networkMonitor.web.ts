import type { NetworkMonitor, NetworkState } from './types';

export const networkMonitor: NetworkMonitor = {
  addListener(callback) {
    let known: NetworkState | undefined;
    const tell = () => {
      const { isOnline, networkType, isMetered } = window.host.state;
      const type = isOnline ? networkType : 'none';
      const isSame =
        known?.isConnected === isOnline && known.type === type && known.isMetered === isMetered;
      if (isSame) return;
      known = { isConnected: isOnline, type, isMetered };
      callback(known);
    };
    tell();
    return window.host.onChange(tell);
  },
};
