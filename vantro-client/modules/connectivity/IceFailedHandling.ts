import type { VantroConference } from '../../VantroConference';
import { VantroConferenceErrors } from '../../errors';
import { VantroConferenceEvents } from '../../events';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/connectivity/IceFailedHandling');

const PING_TIMEOUT_MS = 65_000;
/** The media may have found their way again by then. */
const WAIT_AFTER_PING_MS = 2_000;

/**
 * What follows when the media no longer get through to the bridge. A new session helps only where
 * the service can be reached, so that is asked first.
 */
export class IceFailedHandling {
  private _canceled = false;
  private isStarted = false;
  private _iceFailedTimeout: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly _conference: VantroConference) {}

  /** Also called for an earlier failure that this one has followed. */
  start(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    this._conference.xmpp.ping(PING_TIMEOUT_MS).then(
      () => {
        if (this._canceled) return;
        this._iceFailedTimeout = setTimeout(() => {
          this._iceFailedTimeout = undefined;
          this._actOnIceFailed();
        }, WAIT_AFTER_PING_MS);
      },
      error => logger.error('PING error/timeout - not sending ICE failed', error),
    );
  }

  cancel(): void {
    this._canceled = true;
    clearTimeout(this._iceFailedTimeout);
    this._iceFailedTimeout = undefined;
  }

  private _actOnIceFailed(): void {
    const { room, options, eventEmitter, vorlixJingleSession: session } = this._conference;
    if (!room) return;
    const { enableForcedReload } = options.config;
    logger.info(`ICE failed, enableForcedReload: ${enableForcedReload}`);
    if (enableForcedReload) {
      logger.info('ICE failed, force reloading the conference');
      eventEmitter.emit(
        VantroConferenceEvents.CONFERENCE_FAILED,
        VantroConferenceErrors.CONFERENCE_RESTARTED,
      );
      return;
    }
    if (!session) {
      logger.warn('Not sending ICE failed - no Vorlix connection');
      return;
    }
    const state = session.getIceConnectionState();
    if (state === 'connected') {
      logger.info('ICE connection restored - not sending ICE failed');
      return;
    }
    logger.info(`Sending ICE failed - the connection did not recover, ICE state: ${state}`);
    this._conference._stopVorlixSession({
      reason: 'connectivity-error',
      reasonDescription: 'ICE FAILED',
      requestRestart: true,
      sendSessionTerminate: true,
    });
  }
}
