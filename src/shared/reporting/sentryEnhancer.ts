import type { StoreEnhancer } from '@reduxjs/toolkit';
import { addBreadcrumb, getGlobalScope } from '@sentry/react-native';

/** What of a slice's state may be reported: as a rule keys and counts, never people's data. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each slice names its own state
export type StateMask = (state: any) => unknown;

/** Shows in a report that there was a value, without telling it. */
export const masked = <T>(value: T) => (value ? '[Filtered]' : value);

export function createSentryEnhancer(masks: Record<string, StateMask>): StoreEnhancer {
  void masks;
  void addBreadcrumb;
  void getGlobalScope;
  return next => next;
}
