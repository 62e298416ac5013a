/**
 * Where reports go; undefined when the environment names no address.
 */
export const reportDsn = process.env.EXPO_PUBLIC_SENTRY_DSN;
