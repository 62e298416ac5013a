/**
 * What was received anew, made of the old objects wherever it is equal to them: whoever compares
 * by identity then sees only what has changed. For plain data.
 */
export function reuseEqualParts<T>(old: unknown, received: T): T {
  if (!isTree(old) || !isTree(received) || Array.isArray(old) !== Array.isArray(received)) {
    return received;
  }
  const keys = Object.keys(received);
  const parts = keys.map(key => reuseEqualParts(old[key], received[key]));
  const isEqual =
    keys.length === Object.keys(old).length &&
    keys.every((key, index) => key in old && Object.is(old[key], parts[index]));
  if (isEqual) return old as T;
  if (Array.isArray(received)) return parts as T;
  return Object.fromEntries(keys.map((key, index) => [key, parts[index]])) as T;
}

const isTree = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
