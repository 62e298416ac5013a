import type { PlatformPermissions } from './types';

export const permissions: PlatformPermissions = {
  check: permission => window.host.permissions.check(permission),
  request: permission => window.host.permissions.request(permission),
  openSettings: () => window.host.permissions.openSettings(),
};
