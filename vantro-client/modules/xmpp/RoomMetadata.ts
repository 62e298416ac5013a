/*
 * Sends changes of single keys to the room and keeps the record that the room sends back, so a
 * change shows in `getMetadata` only once `receive` has run.
 */
import { $iq } from 'strophe.js';
import { CONFERENCING_NS, ROOM_METADATA } from '../../../contract/signalling';
import { XMPPEvents } from '../../events';
import { getLogger } from '../util/logger';
import type { ChatRoom } from './ChatRoom';
import { xmlText } from './LocalPresence';

const logger = getLogger('modules/xmpp/RoomMetadata');

/** A record that all occupants share and moderators change. */
export class RoomMetadata {
  private metadata: Record<string, unknown> = {};

  constructor(private readonly room: ChatRoom) {}

  getMetadata(): Readonly<Record<string, unknown>> {
    return this.metadata;
  }

  setMetadata(key: string, value: unknown): void {
    // JSON leaves U+FFFE and U+FFFF unescaped, and `xmlText` takes them out.
    const iq = $iq({ type: 'set', to: this.room.roomjid })
      .c(ROOM_METADATA, { xmlns: CONFERENCING_NS, key })
      .t(xmlText(JSON.stringify(value)));
    this.room.xmpp
      .sendIq(iq)
      .catch(error => logger.error(`The metadata "${key}" could not be set`, error));
  }

  /** The room tells the whole record each time. */
  receive(json: string): void {
    // Text that is no JSON throws here, so the old record stays and no event goes out.
    this.metadata = JSON.parse(json);
    this.room.eventEmitter.emit(XMPPEvents.ROOM_METADATA_UPDATED, this.metadata);
  }
}
