import { API_PATH } from '../../../contract/endpoints';
import { SentryLogger } from '../reporting';
import { type ApiRequest, RestApiError, sendRequest } from './sendRequest';

export interface CallOptions extends Pick<ApiRequest, 'data' | 'params' | 'headers' | 'meta'> {
  /** Applied last, over everything but the session. */
  options?: Partial<ApiRequest>;
}

/** The one HTTP client of the service's API: it adds the credentials of the run to every call. */
export class RestApiService {
  private ticketId: string | undefined;

  constructor(
    private readonly serverURL: string | undefined,
    private sessionToken?: string,
    private pinCode?: string,
  ) {}

  setSessionToken(sessionToken?: string) {
    this.sessionToken = sessionToken;
  }

  setPinCode(pinCode?: string) {
    this.pinCode = pinCode;
  }

  setTicketId(ticketId?: string) {
    this.ticketId = ticketId;
  }

  async call<Answer = unknown>(
    method: string,
    path: string,
    { options, ...call }: CallOptions = {},
  ): Promise<Answer> {
    const request = { method, path, ...call, headers: this.addHeaders(call.headers), ...options };
    const headers = new Headers(request.headers);
    if (this.sessionToken) headers.set('Authorization', `Session ${this.sessionToken}`);
    try {
      const apiUrl = `${this.serverURL ?? ''}${API_PATH}`;
      return (await sendRequest(apiUrl, { ...request, headers })) as Answer;
    } catch (error) {
      if (error instanceof RestApiError) reportFailure(error);
      throw error;
    }
  }

  private addHeaders(given?: HeadersInit): Headers {
    const headers = new Headers(given);
    const own = {
      'X-Pin-Code': this.pinCode,
      'X-Enter-Ticket': this.ticketId,
      'X-Platform': 'android',
    };
    for (const [name, value] of Object.entries(own)) {
      if (value) headers.set(name, value);
      else headers.delete(name);
    }
    return headers;
  }
}

/** Only an answer that nobody expected is worth a report: lines drop and people cancel. */
function reportFailure(failure: RestApiError) {
  const { request, response, message } = failure;
  if (!response || request.meta?.expectedStatuses?.includes(response.status)) return;
  // The path itself can hold what lets its reader into a meeting.
  const call = request.meta?.name ?? request.path;
  SentryLogger.captureException(failure, scope =>
    scope
      .setFingerprint([request.method, call, String(response.status)])
      .setExtra('Request', { method: request.method, path: call })
      .setExtra('Response', response)
      .addEventProcessor(event => {
        const reported = event.exception?.values?.[0];
        if (reported) reported.value = message.replace(request.path, () => call);
        return event;
      }),
  );
}
