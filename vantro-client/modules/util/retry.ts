export const MAX_CONNECTION_RETRIES = 3;

/** Spreads the retries of many clients: at least `minDelayMs`, below `factor ** retry` seconds. */
export function getJitterDelay(retry: number, minDelayMs = 500, factor = 2): number {
  return Math.floor(Math.random() * (factor ** retry * 1000 - minDelayMs) + minDelayMs);
}
