import { getLogger } from '../util/logger';
import { XmppError } from './XmppError';

const logger = getLogger('modules/xmpp/Lobby');

const notSupported = () =>
  new XmppError('feature-not-implemented', 'This service has no lobby room');

/**
 * The lobby room in front of a conference. This service has none: its lobby gives out tickets
 * before anybody comes to the conference, and `isSupported` says so.
 */
export class Lobby {
  isSupported(): boolean {
    return false;
  }

  getLocalId(): string | undefined {
    return undefined;
  }

  enable(): Promise<void> {
    return Promise.reject(notSupported());
  }

  disable(): void {
    logger.warn(notSupported().text);
  }

  join(_displayName: string, _email?: string): Promise<void> {
    return Promise.reject(notSupported());
  }

  approveAccess(_participantId: string): void {
    logger.warn(notSupported().text);
  }

  denyAccess(_participantId: string): void {
    logger.warn(notSupported().text);
  }

  sendMessage(_message: unknown): void {
    logger.warn(notSupported().text);
  }

  sendPrivateMessage(_participantId: string, _message: unknown): void {
    logger.warn(notSupported().text);
  }

  /** Nobody can write, so there is nothing to listen to. */
  addMessageListener(_listener: (message: unknown, participantId: string) => void): () => void {
    return () => undefined;
  }

  removeMessageHandler(_handler: () => void): void {}
}
