import type { ChatRoom } from './ChatRoom';

/** What we can do beyond the ordinary, as every room that we are in is told. */
export class Capabilities {
  private readonly features = new Set<string>();
  /** Of the application, which can't take away what the library does itself. */
  private readonly externalFeatures = new Set<string>();

  constructor(private readonly rooms: ReadonlyMap<string, ChatRoom>) {}

  addFeature(feature: string, submit = false, isExternal = false): void {
    (isExternal ? this.externalFeatures : this.features).add(feature);
    this.tell(submit);
  }

  removeFeature(feature: string, submit = false, isExternal = false): void {
    (isExternal ? this.externalFeatures : this.features).delete(feature);
    this.tell(submit);
  }

  /** Goes out with the room's next presence. Tells whether there is anything new in it. */
  writeTo(room: ChatRoom): boolean {
    const features = new Set([...this.features, ...this.externalFeatures]);
    if (!features.size && !room.getFromPresence('features')) return false;
    return room.addOrReplaceInPresence('features', {
      children: Array.from(features, feature => ({
        tagName: 'feature',
        attributes: { var: feature },
      })),
    });
  }

  private tell(submit: boolean): void {
    for (const room of this.rooms.values()) {
      if (this.writeTo(room) && submit) room.sendPresence();
    }
  }
}
