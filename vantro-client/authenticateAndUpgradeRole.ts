import type { VantroConference } from './VantroConference';
import { VantroConnectionEvents } from './events';
import { getLogger } from './modules/util/logger';
import { XmppConnection } from './modules/xmpp/XmppConnection';

const logger = getLogger('authenticateAndUpgradeRole');

export interface Login {
  id: string;
  password: string;
  onCreateResource: (jid: string, isRandom?: boolean) => string;
  onLoginSuccessful?: () => void;
}

export interface RoleUpgrade extends Promise<void> {
  /** The promise then rejects with an empty record. */
  cancel(): void;
}

/**
 * Logs in on a second, short-lived connection, so that the focus knows who we are and gives us a
 * higher role; the conference goes on over the first one. Rejects with `connectionError` when the
 * login fails and with `authenticationError` when the focus refuses.
 */
export function authenticateAndUpgradeRole(
  conference: VantroConference,
  { id, password, onCreateResource, onLoginSuccessful }: Login,
): RoleUpgrade {
  const { name, config, connection } = conference.options;
  let login: XmppConnection | undefined = new XmppConnection(connection.options);
  let isCancelled = false;
  let cancel = () => {};

  const upgraded = new Promise<void>((resolve, reject) => {
    cancel = () => {
      isCancelled = true;
      reject({});
      void login?.disconnect();
    };
    const authenticate = async (xmpp: XmppConnection) => {
      const room = xmpp.createRoom(name, config, onCreateResource);
      try {
        await xmpp.moderator.authenticate(room.roomjid);
      } catch (refusal) {
        const { error, message } = refusal as { error: string; message: string };
        reject({ authenticationError: error, message });
        return;
      } finally {
        void login?.disconnect();
      }
      if (!isCancelled) await renewRequest(conference);
      resolve();
    };

    login!.addListener(VantroConnectionEvents.CONNECTION_DISCONNECTED, () => {
      login = undefined;
    });
    login!.addListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, () => {
      if (isCancelled || !login) return;
      onLoginSuccessful?.();
      void authenticate(login);
    });
    login!.addListener(
      VantroConnectionEvents.CONNECTION_FAILED,
      (connectionError: string, message: string, credentials: unknown) => {
        reject({ connectionError, credentials, message });
        login = undefined;
      },
    );
    login!.connect(id, password);
  });
  return Object.assign(upgraded, { cancel });
}

/** Only now does the focus look at our role again. */
async function renewRequest({ room }: VantroConference): Promise<void> {
  if (!room) return;
  const { moderator } = room.xmpp;
  try {
    await moderator.sendConferenceRequest(room.roomjid);
  } catch (error) {
    logger.trace('sendConferenceRequest rejected', error);
  }
  moderator.conferenceRequestSent = false;
}
