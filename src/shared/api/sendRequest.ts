import {
  calculateRetryDelay,
  createAbortError,
  delay,
  isAbortError,
  isTimeoutError,
  promiseWithTimeout,
  raceWithAbort,
} from '../utilities';

const TIMEOUT_MS = 30_000;
const MAX_RETRIES = 3;

export interface ApiRequest {
  method: string;
  /** Relative to the API. */
  path: string;
  params?: Record<string, string | number | boolean | undefined>;
  /** A record, sent as JSON, or a form. */
  data?: unknown;
  headers?: HeadersInit;
  signal?: AbortSignal;
  /** For each try of its own. */
  timeoutMs?: number;
  meta?: RequestMeta;
}

/** Travels with a request for the reports of its failures; it is not sent. */
export interface RequestMeta {
  /** The path's template: it puts the failures of one call into one group. */
  name?: string;
  /** Statuses that the caller handles itself. */
  expectedStatuses?: readonly number[];
}

/** A failed exchange with the service. It knows neither headers nor bodies, so it may be reported. */
export class RestApiError extends Error {
  override name = 'RestApiError';

  constructor(
    message: string,
    readonly code: 'ECONNABORTED' | 'ERR_NETWORK' | 'ERR_BAD_RESPONSE',
    readonly request: Pick<ApiRequest, 'method' | 'path' | 'meta'>,
    readonly response?: { status: number },
  ) {
    super(message);
  }
}

/** Tries again where that may help, and gives the body of the answer. */
export async function sendRequest(apiUrl: string, request: ApiRequest): Promise<unknown> {
  for (let retry = 1; ; retry++) {
    try {
      return await exchange(apiUrl, request);
    } catch (error) {
      if (retry > MAX_RETRIES || !mayWorkLater(error)) throw error;
    }
    await delay(calculateRetryDelay(retry), request.signal);
  }
}

function mayWorkLater(error: unknown): boolean {
  // Whoever has waited for a time-out is told so instead of waiting for another.
  if (!(error instanceof RestApiError) || error.code === 'ECONNABORTED') return false;
  const { request, response } = error;
  // These two say that the service hasn't even begun. Otherwise it may have done what was asked.
  if (response && [429, 503].includes(response.status)) return true;
  return request.method !== 'POST' && (!response || [502, 504].includes(response.status));
}

async function exchange(apiUrl: string, request: ApiRequest): Promise<unknown> {
  const { signal, timeoutMs = TIMEOUT_MS, method, path, params, meta } = request;
  if (signal?.aborted) throw createAbortError();

  const fail = (message: string, code: RestApiError['code'], response?: { status: number }) =>
    new RestApiError(message, code, { method, path, meta }, response);

  const cancelled = new AbortController();
  const answer = readAnswer(`${apiUrl}${path}${toQuery(params)}`, {
    ...toFetchOptions(request),
    signal: cancelled.signal,
    // For the crash-report client, which keeps a trail of all requests.
    ...{ reportedUrl: `${apiUrl}${meta?.name ?? path}` },
  });
  let status: number;
  let text: string;
  try {
    const ended = signal ? raceWithAbort(answer, signal) : answer;
    [status, text] = await promiseWithTimeout(ended, timeoutMs);
  } catch (error) {
    cancelled.abort();
    if (isAbortError(error)) throw error;
    if (isTimeoutError(error)) throw fail(`timeout of ${timeoutMs}ms exceeded`, 'ECONNABORTED');
    throw fail('Network Error', 'ERR_NETWORK');
  }
  if (status < 200 || status > 299) {
    const message = `Request failed with status code ${status}. URL: ${path}`;
    throw fail(message, 'ERR_BAD_RESPONSE', { status });
  }
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    // A hotspot's login page, for one.
    throw fail(`The answer is not JSON. URL: ${path}`, 'ERR_BAD_RESPONSE', { status });
  }
}

/** Until the last byte: a server can also fall silent in the middle of its answer. */
async function readAnswer(url: string, options: RequestInit): Promise<[number, string]> {
  const response = await fetch(url, options);
  return [response.status, await response.text()];
}

function toFetchOptions({ method, data, headers: given }: ApiRequest): RequestInit {
  const headers = new Headers(given);
  if (data === undefined || data instanceof FormData) {
    return { method, headers, body: data, credentials: 'omit' };
  }
  headers.set('Content-Type', 'application/json');
  return { method, headers, body: JSON.stringify(data), credentials: 'omit' };
}

function toQuery(params: ApiRequest['params'] = {}): string {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(params)) {
    if (value !== undefined) query.set(name, String(value));
  }
  const text = query.toString();
  return text && `?${text}`;
}
