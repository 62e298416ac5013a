export type FeatureFlags = Record<string, boolean | number>;

/** A feature's switches under its name, with what they are until the organisation's are known. */
export interface FeatureContext<
  Name extends string = string,
  Flags extends FeatureFlags = FeatureFlags,
> {
  readonly name: Name;
  readonly defaults: Flags;
}

type FlagsLike<Defaults> = {
  [Flag in keyof Defaults]: Defaults[Flag] extends boolean ? boolean : number;
};

/** `createFeatureContext()('polls')({ enabled: false })` */
export const createFeatureContext =
  () =>
  <Name extends string>(name: Name) =>
  <Defaults extends FeatureFlags>(defaults: Defaults) =>
    ({ name, defaults }) as unknown as FeatureContext<Name, FlagsLike<Defaults>>;
