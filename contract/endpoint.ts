type PathParameter<Path extends string> = Path extends `${string}\${${infer Name}}${infer Rest}`
  ? Name | PathParameter<Rest>
  : never;

type QueryValue = string | number | boolean | undefined;

/**
 * One call of the REST API, under "/api". The path is a template: "${roomName}" stands where the
 * value goes, and the template itself names the call in reports.
 */
export interface Endpoint<
  Path extends string = string,
  Query = unknown,
  Body = unknown,
  Answer = unknown,
> {
  readonly method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  readonly path: Path;
  query<T extends { [Name in keyof T]: QueryValue }>(): Endpoint<Path, T, Body, Answer>;
  sends<T>(): Endpoint<Path, Query, T, Answer>;
  answers<T>(): Endpoint<Path, Query, Body, T>;
}

export type PathParameters<Path extends string> = Record<PathParameter<Path>, string>;

const endpoint =
  (method: Endpoint['method']) =>
  <const Path extends string>(path: Path): Endpoint<Path, undefined, undefined, void> => {
    // What a call takes and gives is known to the type alone.
    const self = { method, path, query: () => self, sends: () => self, answers: () => self };
    return self as unknown as Endpoint<Path, undefined, undefined, void>;
  };

export const GET = endpoint('GET');
export const POST = endpoint('POST');
export const PUT = endpoint('PUT');
export const DELETE = endpoint('DELETE');

/**
 * The path of one call. Every value travels as one segment: it comes from scanned codes, links and
 * other people's messages, and must not lead the call to another address.
 */
export function buildPath<Path extends string>(path: Path, values: PathParameters<Path>): string {
  return path.replace(/\$\{(\w+)\}/g, (_match, name: keyof PathParameters<Path>) =>
    encodePathSegment(values[name]),
  );
}

function encodePathSegment(value: string): string {
  // Addresses are normalised after decoding, so these two can't be made harmless by encoding.
  if (value === '' || value === '.' || value === '..') {
    throw new Error(`Not a path segment: "${value}"`);
  }
  // A session hall's room is named "room@hall", and "@" means nothing in a path.
  return encodeURIComponent(value).replaceAll('%40', '@');
}
