/** A service's class, or a base class that stands for its implementation. Compared by identity. */
export type DependencyKey<T> = { readonly prototype: T };

type Get = <T>(key: DependencyKey<T>) => T;

type Binding = { factory: (get: Get) => unknown; instance?: { value: unknown } };

/** Holds one instance of each service of a run, made when somebody first asks for it. */
export class Container {
  private readonly bindings = new Map<DependencyKey<unknown>, Binding>();

  // Both are handed on as plain functions, so they carry their container with them.
  readonly bind = <T>(key: DependencyKey<T>, factory: (get: Get) => T): void => {
    if (this.isBound(key)) {
      throw new Error(`Dependency ${getDependencyName(key)} is already bound`);
    }
    this.bindings.set(key, { factory });
  };

  readonly get: Get = <T>(key: DependencyKey<T>) => {
    const binding = this.bindings.get(key);
    if (!binding) throw new Error(`Dependency ${getDependencyName(key)} is not bound`);
    binding.instance ??= { value: binding.factory(this.get) };
    return binding.instance.value as T;
  };

  isBound(key: DependencyKey<unknown>): boolean {
    return this.bindings.has(key);
  }
}

export function getDependencyName(key: DependencyKey<unknown>): string {
  return 'name' in key && typeof key.name === 'string' ? key.name : String(key);
}
