/** Session halls are conferences of their own, so no room is a part of another. */
export class BreakoutRooms {
  isBreakoutRoom(): boolean {
    return false;
  }

  getMainRoomJid(): string | undefined {
    return undefined;
  }
}
