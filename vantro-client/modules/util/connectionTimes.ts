/**
 * When the steps of getting into a conference began and ended, by name, in milliseconds of the
 * engine's clock. They last as long as the process.
 */
export const connectionTimes: Record<string, number> = {};
