export { NotificationChannel, type VisibleNotice } from './NotificationChannel';
export { NotificationsVisibility } from './NotificationsVisibility';
export { type Snackbar, SnackbarChannel, type SnackbarContent } from './SnackbarChannel';
export type { Notice } from './notice';
