import type { DroppedConnection, ServiceContext } from './context';

interface Drop {
  user: string;
  socket: DroppedConnection;
  /** So long no new connection of this kind gets through. */
  refuseForMs?: number;
}

/** `POST /control/drop`: cuts a person's connection. */
export function mountDrops({ http, drops }: ServiceContext) {
  http.post<{ Body: Drop }>('/control/drop', async ({ body }, reply) => {
    const drop = drops.get(body?.socket);
    if (!drop) return reply.code(400).send({ message: `socket: ${[...drops.keys()].join(', ')}` });
    drop(body.user, body.refuseForMs ?? 0);
    return reply.code(204).send();
  });
}
