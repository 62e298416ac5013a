import { normalize } from '@sentry/core';
import type { Breadcrumb, BreadcrumbHint, Integration } from '@sentry/core';
import { isE2EBuild } from '../container';
import { reportDsn } from './dsn';
import { withoutSecrets } from './withoutSecrets';

const reportedRequestFields = ['url', 'method', 'status_code', 'reason'];
const depth = 4;

// The first adds the page's headers to every report, the second reports every page view.
const unwantedIntegrations = ['HttpContext', 'BrowserSession'];

export const clientSettings = {
  dsn: reportDsn,
  enabled: !isE2EBuild(),
  environment: 'production',
  tracesSampleRate: 0.1,
  // Or every request to the service would carry the trace's headers.
  tracePropagationTargets: [],
  normalizeDepth: depth,
  integrations: (defaults: Integration[]) =>
    defaults.filter(({ name }) => !unwantedIntegrations.includes(name)),
  beforeBreadcrumb: reduceBreadcrumb,
  beforeSend: withoutSecrets,
  beforeSendTransaction: withoutSecrets,
};

/** Copies the data at once: it may be large, and its owner may change it before a report. */
function reduceBreadcrumb({ data, ...breadcrumb }: Breadcrumb, hint?: BreadcrumbHint): Breadcrumb {
  if (!data) return withoutSecrets(breadcrumb);
  const reported =
    breadcrumb.type === 'http'
      ? Object.fromEntries(
          Object.entries({ ...data, url: reportedUrlOf(hint) ?? data.url }).filter(([field]) =>
            reportedRequestFields.includes(field),
          ),
        )
      : data;
  return withoutSecrets({ ...breadcrumb, data: normalize(reported, depth) });
}

/** Whoever calls `fetch` can name the request otherwise there, since its path may tell too much. */
function reportedUrlOf(hint?: BreadcrumbHint): string | undefined {
  const [, options] = (hint?.input ?? []) as [
    address?: unknown,
    options?: { reportedUrl?: string },
  ];
  return options?.reportedUrl;
}
