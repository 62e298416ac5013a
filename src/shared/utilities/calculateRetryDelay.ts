const longestDelayMs = 10_000;

/**
 * The wait before the n-th retry (from 1): about 1, 2, 4 seconds and so on. The random part keeps
 * a whole meeting from coming back to a recovering server in the same instant.
 */
export function calculateRetryDelay(attempt: number): number {
  const fullDelayMs = Math.min(1000 * 2 ** (attempt - 1), longestDelayMs);
  return Math.round(fullDelayMs * (0.5 + Math.random() / 2));
}
