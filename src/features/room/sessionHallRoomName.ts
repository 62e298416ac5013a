/** A hall's room is named "{room}@{hall id}". */
export const isSessionHallRoomName = (roomName: string) => roomName.includes('@');
