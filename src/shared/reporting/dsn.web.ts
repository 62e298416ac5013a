// In a browser the reports go to the service that served the page, as project 1. That service
// asks for no key, but an address without one is refused by the client.
const { protocol, host } = window.location;

export const reportDsn: string | undefined =
  process.env.EXPO_PUBLIC_SENTRY_DSN ?? `${protocol}//${'0'.repeat(32)}@${host}/crash-reports/1`;
