export {
  type PermissionKind,
  type PermissionStatus,
  PermissionsManager,
} from './PermissionsManager';
export { showPermissionAlert } from './showPermissionAlert';
export { usePermissionStatus } from './usePermissionStatus';
