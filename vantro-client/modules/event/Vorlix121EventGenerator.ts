/*
 * Checks after each join, leave or P2P change whether the conference is a call of two over the
 * bridge, and emits the old and new values only if the answer differs from the last.
 */
import type { VantroConference } from '../../VantroConference';
import { VantroConferenceEvents } from '../../events';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/event/Vorlix121EventGenerator');

/** Tells when a conference becomes, or stops being, a call of two over the bridge. */
export class Vorlix121EventGenerator {
  /**
   * A conference begins small, so nothing is emitted until it first stops being one to one.
   */
  private isOneToOne = true;

  constructor(private readonly conference: VantroConference) {
    const { USER_JOINED, USER_LEFT, P2P_STATUS } = VantroConferenceEvents;
    for (const event of [USER_JOINED, USER_LEFT, P2P_STATUS]) {
      conference.on(event, () => this.evaluate());
    }
  }

  private evaluate(): void {
    const { conference, isOneToOne: before } = this;
    const isOneToOne = !conference.isP2PActive() && conference.getParticipantCount() <= 2;
    if (isOneToOne === before) return;
    // Stored before emitting, so that a listener causing another evaluation is compared with the
    // new value.
    this.isOneToOne = isOneToOne;
    logger.debug(`One to one over the bridge: ${isOneToOne}`);
    conference.eventEmitter.emit(VantroConferenceEvents.VORLIX121_STATUS, before, isOneToOne);
  }
}
