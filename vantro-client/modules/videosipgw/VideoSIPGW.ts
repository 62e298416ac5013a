/*
 * Keeps one session for each address being called and turns call states from presence into events.
 * Creating a session registers it and listens to it; a presence then sets the session's state, and
 * the session calls back `handleStateChange`, which forgets ended calls and passes the change on
 * through the room's emitter.
 */
import { XMPPEvents } from '../../events';
import { getLogger } from '../util/logger';
import type { ChatRoom, PresenceNode } from '../xmpp/ChatRoom';
import { VideoSIPGWErrorConstants, VideoSIPGWStateConstants } from './VideoSIPGWConstants';
import type { VideoSIPGWState } from './VideoSIPGWConstants';
import { VideoSIPGWSession } from './VideoSIPGWSession';
import type { StateChange } from './VideoSIPGWSession';

const logger = getLogger('modules/videosipgw/VideoSIPGW');

const CALL_STATE = 'tapely-sip-call-state';
/**
 * Typed wider than the constants, so that `includes` accepts an attribute that is missing or
 * unknown.
 */
const states = Object.values<string | undefined>(VideoSIPGWStateConstants);

/** The calls of a room to video phones, from their beginning until they end or fail. */
export class VideoSIPGW {
  private readonly sessions = new Map<string, VideoSIPGWSession>();

  constructor(private readonly chatRoom: ChatRoom) {
    logger.debug('creating VideoSIPGW');
    chatRoom.addPresenceListener(CALL_STATE, node => this.handleCallState(node));
  }

  /** Gives an error, and doesn't throw it, when the address is being called already. */
  createVideoSIPGWSession(sipAddress: string, displayName?: string): VideoSIPGWSession | Error {
    if (this.sessions.has(sipAddress)) {
      logger.warn('There was already a Video SIP GW session for address', sipAddress);
      return new Error(VideoSIPGWErrorConstants.ERROR_SESSION_EXISTS);
    }
    const session = new VideoSIPGWSession(sipAddress, displayName, this.chatRoom);
    session.addStateListener(this.handleStateChange);
    this.sessions.set(sipAddress, session);
    return session;
  }

  private handleCallState({ attributes }: PresenceNode): void {
    const { state, sipaddress, failure_reason: failureReason } = attributes;
    // Drops unknown states before the lookup, which is what makes the cast below hold.
    if (!sipaddress || !states.includes(state)) return;
    const session = this.sessions.get(sipaddress);
    // The listeners run within this call: after "off" or "failed" the session has left the map
    // when it returns.
    if (session) session.setState(state as VideoSIPGWState, failureReason);
    else logger.warn('Video SIP GW session not found:', sipaddress);
  }

  /**
   * A field with an arrow function keeps `this` and stays one reference, which
   * `removeStateListener` needs to find it.
   */
  private readonly handleStateChange = (change: StateChange): void => {
    const { address, newState } = change;
    const { STATE_OFF, STATE_FAILED } = VideoSIPGWStateConstants;
    if (newState === STATE_OFF || newState === STATE_FAILED) {
      const session = this.sessions.get(address);
      if (!session) {
        logger.error('Missing Video SIP GW session with address:', address);
        return;
      }
      session.removeStateListener(this.handleStateChange);
      // Comes before the event, so whoever hears of the end can call the address again at once.
      this.sessions.delete(address);
    }
    this.chatRoom.eventEmitter.emit(XMPPEvents.VIDEO_SIP_GW_SESSION_STATE_CHANGED, change);
  };
}
