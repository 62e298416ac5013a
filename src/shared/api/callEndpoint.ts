/*
 * Turns an endpoint of the contract and a typed request into a REST call. The types derive from
 * the endpoint which of path, query and body the caller must give, and the answer's type comes
 * from it too.
 */
import { type Endpoint, type PathParameters, buildPath } from '../../../contract/endpoint';
import type { RestApiService } from './RestApiService';
import type { ApiRequest, RequestMeta } from './sendRequest';

/**
 * A field whose type is undefined may be left out; otherwise it is required. The tuples keep a
 * union from being split, so a value of type string | undefined still needs its key.
 */
type Given<Field extends string, Value> = [Value] extends [undefined]
  ? { [Name in Field]?: undefined }
  : { [Name in Field]: Value };

type PathValues<Path extends string> = [keyof PathParameters<Path>] extends [never]
  ? undefined
  : PathParameters<Path>;

type EndpointRequest<Path extends string, Query, Body> = Given<'path', PathValues<Path>> &
  Given<'query', Query> &
  Given<'body', Body> &
  Pick<ApiRequest, 'signal' | 'timeoutMs'> &
  Pick<RequestMeta, 'expectedStatuses'>;

/** Calls the API as the contract has it; failures are grouped under the path's template. */
export async function callEndpoint<Path extends string, Query, Body, Answer>(
  restApiService: RestApiService,
  { method, path }: Endpoint<Path, Query, Body, Answer>,
  request: EndpointRequest<Path, Query, Body>,
): Promise<Answer> {
  // What is not taken out here, now signal and timeoutMs, goes on as options.
  const { path: values, query, body, expectedStatuses, ...options } = request;
  return restApiService.call<Answer>(
    method,
    buildPath(path, (values ?? {}) as PathParameters<Path>),
    {
      data: body,
      params: query as ApiRequest['params'],
      options,
      meta: { name: path, expectedStatuses },
    },
  );
}
