import type { Room, ServiceContext } from './context';

/** `PATCH /control/rooms/{room}`: changes fields of the room, and tells those concerned. */
export function mountRooms({ http, rooms, roomChanged }: ServiceContext) {
  http.patch<{ Params: { roomName: string }; Body: Record<string, unknown> }>(
    '/control/rooms/:roomName',
    async ({ params, body }, reply) => {
      const room = rooms.get(params.roomName);
      if (!room) return reply.code(404).send();
      // This one isn't kept: it says what shall happen to the room's conference.
      const { conference, ...fields } = body;
      Object.assign(room, fields satisfies Partial<Room>);
      roomChanged(room, { conference });
      return room;
    },
  );
}
