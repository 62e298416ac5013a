import {
  addBreadcrumb,
  captureEvent,
  captureException,
  getIsolationScope,
  isError,
  setTags,
  setUser,
  withScope,
} from '@sentry/core';
import type { Breadcrumb, Event } from '@sentry/core';
import { BUNDLE_BUILD_ID } from './build';
import { startClient, wrapWithTouchBoundary } from './client';
import { withGlobalErrorBoundary } from './withGlobalErrorBoundary';
import { isSecretField, masked } from './withoutSecrets';

const maxMessageLength = 500;

/** The one way to the crash reports: callable from anywhere, and before `init` without effect. */
export const SentryLogger = {
  addBreadcrumb,
  captureException,
  withGlobalErrorBoundary,
  wrap: wrapWithTouchBoundary,

  init() {
    startClient(() => setTags({ bundle_build_id: BUNDLE_BUILD_ID, react_native: true }));
  },

  logError(error: unknown, extra?: unknown) {
    withScope(scope => {
      if (extra) scope.setExtra('payload', extra);
      if (isError(error)) {
        captureException(error);
        return;
      }
      scope.setExtra('original_non_error', error);
      captureException(new Error(`[Non-Error] ${textOf(error).slice(0, maxMessageLength)}`));
    });
  },

  logInfo(category: string, fields: Breadcrumb) {
    addBreadcrumb({ type: 'info', level: 'info', category, ...fields });
  },

  logEvent(message: string, fields: Event = {}) {
    captureEvent({ ...fields, message, level: 'info' });
  },

  async setUserUUID(id: string) {
    setUser({ id });
  },

  getSentryUserId() {
    const id = getIsolationScope().getUser()?.id;
    return id === undefined ? undefined : String(id);
  },
};

function textOf(value: unknown): string {
  if (typeof value === 'string') return value;
  const written = new Set<unknown>();
  try {
    const json = JSON.stringify(
      value,
      (field, content) => {
        // Once it is a text, nobody can tell it from the rest.
        if (isSecretField(field)) return masked(content);
        if (typeof content !== 'object' || content === null) return content;
        if (written.has(content)) return '[Circular ~]';
        written.add(content);
        return content;
      },
      2,
    );
    return json ?? String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}
