import type { HostModules } from './types';

// Looked up at each use: a page that only draws components has no host.
export const hostModules = new Proxy({} as HostModules, {
  get: (_none, name) => Reflect.get(window.host.modules, name),
});
