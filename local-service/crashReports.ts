import type { ServiceContext } from './context';

/**
 * Where the crash-report client sends to, with the address `https://…@{host}/crash-reports/1`.
 * Each envelope becomes one entry of the journal, whole, so that a test can look for what must
 * not be in it: `type` (`event` is a crash or an error, others are sessions or traces), `items`.
 * The format: https://develop.sentry.dev/sdk/foundations/transport/envelopes/
 */
export async function mountCrashReports({ http, journal }: ServiceContext) {
  await http.register(async reports => {
    reports.removeAllContentTypeParsers();
    reports.addContentTypeParser('*', { parseAs: 'buffer' }, (_request, body, done) =>
      done(null, body),
    );
    reports.post<{ Body: Buffer }>(
      '/crash-reports/api/:project/envelope/',
      { bodyLimit: 20 * 1024 * 1024 },
      async ({ body }) => {
        const { header, items } = readEnvelope(body);
        journal.add('report', undefined, { type: items[0]?.type, header, items });
        return { id: header.event_id };
      },
    );
  });
}

interface Item {
  type: string;
  filename?: string;
  /** A record where the item holds JSON, else its text. */
  payload: unknown;
}

export function readEnvelope(bytes: Buffer) {
  let position = 0;
  const readLine = () => {
    const end = bytes.indexOf('\n', position);
    return readBytes((end === -1 ? bytes.length : end) - position);
  };
  // Every part is followed by a line break, which the last one may lack.
  const readBytes = (length: number) => {
    const text = bytes.toString('utf8', position, position + length);
    position += length + 1;
    return text;
  };

  const header: { event_id?: string } = JSON.parse(readLine());
  const items: Item[] = [];
  while (position < bytes.length) {
    const line = readLine();
    if (!line) continue;
    const { length, ...described } = JSON.parse(line);
    items.push({
      ...described,
      payload: parsed(length === undefined ? readLine() : readBytes(length)),
    });
  }
  return { header, items };
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
