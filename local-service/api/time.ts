/*
 * Tells clients this machine's clock, in milliseconds since the epoch.
 */
import { endpoints } from '../../contract/endpoints';
import type { Api } from './Api';

export function mountTime(api: Api) {
  api.on(endpoints.time.fetchServerTime, () => ({ serverTimestamp: Date.now() }));
}
