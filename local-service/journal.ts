/*
 * Keeps a numbered log in memory and adds API requests to it once they are answered. A control
 * route reads it back, so a reader that passes the last `n` it saw gets only what came later.
 */
import type { Journal, JournalEntry, ServiceContext } from './context';

/** A service that runs for days forgets its oldest entries. */
const LONGEST = 20_000;

/**
 * Trimming goes in blocks: entry 20,001 pushes out the oldest 2,000 and leaves 18,001.
 */
export function createJournal(): Journal & { clear(): void } {
  let entries: JournalEntry[] = [];
  let count = 0;
  return {
    add(kind, user, fields) {
      // The journal's own values follow the spread, so fields of the same names can't replace
      // them.
      entries.push({ ...fields, n: ++count, at: Date.now(), kind, user });
      if (entries.length > LONGEST) entries = entries.slice(LONGEST / 10);
    },
    read: (after = 0, kind) =>
      entries.filter(entry => entry.n > after && (!kind || entry.kind === kind)),
    // The numbers go on, so that a reader's "after" stays true.
    clear() {
      entries = [];
    },
  };
}

export function mountJournal({ http, journal, personByToken }: ServiceContext) {
  http.get<{ Querystring: { after?: string; kind?: string } }>('/control/journal', ({ query }) =>
    journal.read(Number(query.after ?? 0), query.kind),
  );

  http.addHook('onResponse', async (request, reply) => {
    if (!request.url.startsWith('/api/')) return;
    const token = request.headers.authorization?.replace(/^Session /, '');
    journal.add('request', personByToken(token)?.name, {
      method: request.method,
      path: request.url.slice('/api'.length),
      headers: request.headers,
      body: request.body,
      status: reply.statusCode,
    });
  });
}
