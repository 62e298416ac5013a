import {
  addBreadcrumb,
  captureEvent,
  captureException,
  getIsolationScope,
  init,
  setUser,
  withErrorBoundary,
  withScope,
  wrap,
} from '@sentry/react-native';
import type { Breadcrumb, Event } from '@sentry/react-native';
import { reportDsn } from './dsn';

/** The one way to the crash reports; callable from anywhere, also before `init`. */
export const SentryLogger = {
  addBreadcrumb,
  captureException,
  withGlobalErrorBoundary: withErrorBoundary,
  wrap,

  init() {
    init({ dsn: reportDsn });
  },

  logError(error: unknown, extra?: unknown) {
    withScope(scope => {
      if (extra) scope.setExtra('payload', extra);
      captureException(error);
    });
  },

  logInfo(category: string, fields: Breadcrumb) {
    addBreadcrumb({ type: 'info', level: 'info', category, ...fields });
  },

  logEvent(message: string, extra: Omit<Event, 'message' | 'level'> = {}) {
    captureEvent({ ...extra, message, level: 'info' });
  },

  async setUserUUID(id: string) {
    setUser({ id });
  },

  getSentryUserId() {
    const id = getIsolationScope().getUser()?.id;
    return id === undefined ? undefined : String(id);
  },
};
