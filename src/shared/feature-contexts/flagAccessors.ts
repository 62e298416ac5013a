/*
 * Builds hooks and gate components that are bound to chosen flags of one feature. Both go through
 * one inner hook, which listens to the manager for each flag and reads the feature's values while
 * rendering. Call the factories outside rendering: the flag list they capture must stay the same
 * array from render to render.
 */
import { useCallback, useSyncExternalStore } from 'react';
import type { ReactNode } from 'react';
import { useFeatureContextManager } from './FeatureContextManagerProvider';
import type { FeatureContext, FeatureFlags } from './createFeatureContext';

type FlagNames<Flags> = readonly (keyof Flags & string)[];
type FlagValues<Flags, Names extends FlagNames<Flags>> = {
  -readonly [Index in keyof Names]: Flags[Names[Index]];
};

/** Makes a hook that gives the flag's value; for several flags it gives a list in their order. */
export function createUseFeatureFlag<Flags extends FeatureFlags, Flag extends keyof Flags & string>(
  context: FeatureContext<string, Flags>,
  flag: Flag,
): () => Flags[Flag];
export function createUseFeatureFlag<
  Flags extends FeatureFlags,
  const Names extends FlagNames<Flags>,
>(context: FeatureContext<string, Flags>, ...flags: Names): () => FlagValues<Flags, Names>;
export function createUseFeatureFlag(context: FeatureContext, ...flags: string[]) {
  return () => {
    const values = useFlags(context, flags);
    // One flag gives the bare value, true rather than [true]; two or more give a list.
    return flags.length === 1 ? values[0] : values;
  };
}

/** Makes a component that draws its children only while all the flags are on. */
export function createFlagGate<Flags extends FeatureFlags>(
  context: FeatureContext<string, Flags>,
  ...flags: FlagNames<Flags>
) {
  return function FlagGate({ children }: { children?: ReactNode }) {
    // A numeric flag of 0 counts as off, and with no flags named the children are drawn.
    return useFlags(context, flags).every(Boolean) ? children : null;
  };
}

function useFlags({ name }: FeatureContext, flags: readonly string[]) {
  const manager = useFeatureContextManager();
  // Name and flags stay the same for a given hook or gate, so listeners are added anew only when
  // the manager changes.
  const subscribe = useCallback(
    (tellChange: () => void) => {
      const listeners = flags.map(flag => manager.addFlagListener(name, flag, tellChange));
      return () => listeners.forEach(({ unsubscribe }) => unsubscribe());
    },
    [manager, name, flags],
  );
  // React compares snapshots by identity, so getFeature has to return the same object until a
  // value changes. The list is built after this call because a fresh array as the snapshot would
  // render without end.
  const feature = useSyncExternalStore(subscribe, () => manager.getFeature(name));
  return flags.map(flag => feature[flag]);
}
