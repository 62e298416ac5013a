/**
 * Loose comparison catches null and undefined alone; 0 and '' pass.
 */
export function isNotEmpty<T>(value: T): value is NonNullable<T> {
  return value != null;
}
