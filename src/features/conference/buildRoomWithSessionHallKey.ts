/** What belongs to a room or to one of its halls is kept under this key. */
export function buildRoomWithSessionHallKey(
  roomName: string | undefined,
  hall: { id?: string } | undefined,
): string | undefined {
  if (!roomName) return undefined;
  return hall?.id ? `${roomName}@${hall.id}` : roomName;
}
