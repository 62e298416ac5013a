import type { MediaType } from '../../mediaTypes';
import { getLogger } from '../util/logger';

const logger = getLogger('modules/xmpp/AVModeration');

/**
 * Unmuting only by permission. This service has room policies instead, and `isSupported` says so.
 */
export class AVModeration {
  isSupported(): boolean {
    return false;
  }

  enable(_isEnabled: boolean, _mediaType: MediaType): void {
    logger.warn('This service has no permissions to unmute');
  }

  approve(_mediaType: MediaType, _participantJid: string): void {
    logger.warn('This service has no permissions to unmute');
  }

  reject(_mediaType: MediaType, _participantJid: string): void {
    logger.warn('This service has no permissions to unmute');
  }
}
