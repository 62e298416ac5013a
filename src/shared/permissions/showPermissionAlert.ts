/*
 * Shows an alert with a title for the given permission, a shared message and a button that opens
 * the settings. It doesn't look at the status itself; the caller decides when to show it.
 */
import { t } from '../../localization';
import { permissions, showAlert } from '../platform';
import type { PermissionKind } from './PermissionsManager';

/**
 * A new PermissionKind without a title here doesn't compile.
 */
const titles = {
  camera: 'permission.status_permission_denied_camera',
  microphone: 'permission.status_permission_denied_microphone',
  storage: 'permission.status_permission_denied_storage',
  photoLibrary: 'permission.status_permission_denied_media',
} as const satisfies Record<PermissionKind, string>;

/** Tells after a refusal where the permission can still be given. */
export function showPermissionAlert(kind: PermissionKind) {
  showAlert({
    title: t(titles[kind]),
    message: t('permission.permission_denied'),
    buttons: [
      { text: t('permission.close') },
      { text: t('permission.settings'), isPreferred: true, onPress: permissions.openSettings },
    ],
  });
}
