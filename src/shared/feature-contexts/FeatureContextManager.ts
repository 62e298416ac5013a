import type { DependencyKey } from '../container';
import { TypedEventEmitter } from '../utilities';
import type { FeatureContext, FeatureFlags } from './createFeatureContext';

type FlagsOf<Context extends FeatureContext, Name extends Context['name']> = Extract<
  Context,
  { name: Name }
>['defaults'];

type Changes<Context extends FeatureContext> = {
  [Name in Context['name']]?: Partial<FlagsOf<Context, Name>>;
};

/** The switches of all features for this run, by the name of their context. */
export class FeatureContextManager<Context extends FeatureContext = FeatureContext> {
  private readonly features = new Map<string, FeatureFlags>();
  private readonly changes = new TypedEventEmitter<{ change: void }>();

  constructor(contexts: readonly Context[]) {
    for (const { name, defaults } of contexts) this.features.set(name, defaults);
  }

  /** The key under which the container has the manager; the contexts tell what the caller reads. */
  static withContext<Contexts extends FeatureContext[]>(..._contexts: Contexts) {
    return FeatureContextManager as DependencyKey<FeatureContextManager<Contexts[number]>>;
  }

  getFlag<Name extends Context['name'], Flag extends keyof FlagsOf<Context, Name> & string>(
    contextName: Name,
    flag: Flag,
  ): FlagsOf<Context, Name>[Flag] {
    return this.getFeature(contextName)[flag];
  }

  isFeatureEnabled(contextName: Context['name']): boolean {
    return this.getFeature(contextName).enabled === true;
  }

  /** The same record until one of its flags changes. */
  getFeature<Name extends Context['name']>(contextName: Name): FlagsOf<Context, Name> {
    const flags = this.features.get(contextName);
    if (!flags) throw new Error(`Feature context ${contextName} is not registered`);
    return flags;
  }

  /** What is absent in the changes stays as it was. */
  updateState(changes: Changes<Context>): void {
    const features = changes as Record<string, Partial<FeatureFlags>>;
    for (const [name, changedFlags] of Object.entries(features)) {
      const flags = this.getFeature(name);
      const isChange = ([flag, value]: [string, unknown]) => value != null && value !== flags[flag];
      const changed = Object.entries(changedFlags).filter(isChange);
      if (changed.length) this.features.set(name, { ...flags, ...Object.fromEntries(changed) });
    }
    this.changes.emit('change');
  }

  /** The listener gets the flag's value at once, then each new one. */
  addFlagListener<Name extends Context['name'], Flag extends keyof FlagsOf<Context, Name> & string>(
    contextName: Name,
    flag: Flag,
    listener: (value: FlagsOf<Context, Name>[Flag]) => void,
  ): { unsubscribe: () => void } {
    let known: FlagsOf<Context, Name>[Flag] | undefined;
    const tellChange = () => {
      const value = this.getFlag(contextName, flag);
      if (value === known) return;
      known = value;
      listener(value);
    };
    const unsubscribe = this.changes.addEventListener('change', tellChange);
    tellChange();
    return { unsubscribe };
  }
}
