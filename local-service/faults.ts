/*
 * Makes chosen API calls fail or wait when a test asks for it. The control route turns a fault
 * into a pattern with a count of hits left and appends it to a list, where a hook that runs ahead
 * of the route handlers takes the first match. A fault leaves the list once its count is used up,
 * and a reset empties the list.
 */
import { setTimeout as delay } from 'node:timers/promises';
import type { ServiceContext } from './context';

interface Fault {
  /** Any method where none is named. */
  method?: string;
  /** As the journal writes it, without `/api`; `*` stands for any text. */
  path: string;
  /** Without a status the call only waits. */
  status?: number;
  delayMs?: number;
  times?: number;
}

/** `POST /control/faults`: the next matching calls of the API fail or wait. */
export function mountFaults({ http, onReset }: ServiceContext) {
  let faults: { fault: Fault; path: RegExp; left: number }[] = [];
  onReset(() => {
    faults = [];
  });

  http.post<{ Body: Fault }>(
    '/control/faults',
    {
      schema: {
        body: {
          type: 'object',
          required: ['path'],
          additionalProperties: false,
          properties: {
            method: { type: 'string' },
            path: { type: 'string' },
            status: { type: 'integer', minimum: 400, maximum: 599 },
            delayMs: { type: 'integer', minimum: 0 },
            times: { type: 'integer', minimum: 1 },
          },
        },
      },
    },
    async ({ body: fault }, reply) => {
      const pattern = fault.path
        .split('*')
        .map(text => text.replace(/[.+?^${}()|[\]\\]/g, '\\$&'))
        .join('.*');
      faults.push({ fault, path: new RegExp(`^${pattern}$`), left: fault.times ?? 1 });
      reply.code(204);
    },
  );

  http.addHook('onRequest', async ({ method, url }, reply) => {
    if (!url.startsWith('/api/')) return;
    const called = url.slice('/api'.length).replace(/\?.*/, '');
    const hit = faults.find(
      ({ fault, path }) => (fault.method ?? method).toUpperCase() === method && path.test(called),
    );
    if (!hit) return;
    // Counted before the wait, so that calls arriving meanwhile can't use the same hit again.
    hit.left -= 1;
    if (hit.left === 0) faults = faults.filter(other => other !== hit);
    await delay(hit.fault.delayMs ?? 0);
    if (hit.fault.status) return reply.code(hit.fault.status).send({ error: 'asked for' });
  });
}
