import type { DeviceStorage } from './types';

// Two people on one machine share the browser's storage, as their phones would not.
const prefix = () => `${window.host.person}/`;

export const deviceStorage: DeviceStorage = {
  getItem: async key => localStorage.getItem(prefix() + key),
  setItem: async (key, value) => localStorage.setItem(prefix() + key, value),
  removeItem: async key => localStorage.removeItem(prefix() + key),
  getAllKeys: async () =>
    Object.keys(localStorage)
      .filter(key => key.startsWith(prefix()))
      .map(key => key.slice(prefix().length)),
  multiGet: async keys => keys.map(key => [key, localStorage.getItem(prefix() + key)]),
};
