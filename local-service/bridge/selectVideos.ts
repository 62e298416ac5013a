import type { ReceiverVideoConstraints } from '../../contract/bridgeChannel';

/** What somebody wants who names no height. */
const ANY_HEIGHT = 2160;

/**
 * Which of the others' videos a client gets, and the height that it wants of each. `sources` come
 * in the order in which they count where the client has no preference.
 */
export function selectVideos(
  sources: string[],
  {
    lastN = -1,
    selectedSources = [],
    onStageSources = [],
    defaultConstraints,
    constraints = {},
  }: ReceiverVideoConstraints,
): Map<string, number> {
  const heightOf = (name: string) =>
    (constraints[name] ?? defaultConstraints)?.maxHeight ?? ANY_HEIGHT;
  const preferred = [...selectedSources, ...onStageSources].filter(name => sources.includes(name));
  const wanted = [...new Set([...preferred, ...sources])].filter(name => heightOf(name) > 0);
  const selected = lastN < 0 ? wanted : wanted.slice(0, lastN);
  return new Map(selected.map(name => [name, heightOf(name)]));
}

/** Clients send what they like: what isn't as it should be counts as not said. */
export function readConstraints(message: Record<string, unknown>): ReceiverVideoConstraints {
  const { lastN, selectedSources, onStageSources, defaultConstraints, constraints } = message;
  const names = (list: unknown) =>
    Array.isArray(list) ? list.filter(name => typeof name === 'string') : undefined;
  const height = (wish: unknown) => {
    const maxHeight = (wish as { maxHeight?: unknown } | null)?.maxHeight;
    return typeof maxHeight === 'number' ? { maxHeight } : undefined;
  };
  const heights = Object.entries(constraints ?? {}).flatMap(([name, wish]) => {
    const constraint = height(wish);
    return constraint ? [[name, constraint] as const] : [];
  });
  return {
    lastN: Number.isInteger(lastN) ? (lastN as number) : undefined,
    selectedSources: names(selectedSources),
    onStageSources: names(onStageSources),
    defaultConstraints: height(defaultConstraints),
    constraints: Object.fromEntries(heights),
  };
}
