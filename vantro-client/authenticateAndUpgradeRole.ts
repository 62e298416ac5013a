import type { VantroConference } from './VantroConference';
import { VantroConnectionEvents } from './events';
import { Deferred } from './modules/util/Deferred';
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
  const login = new XmppConnection(connection.options);
  const upgraded = new Deferred();
  let isCancelled = false;

  const authenticate = async () => {
    const room = login.createRoom(name, config, onCreateResource);
    try {
      await login.moderator.authenticate(room.roomjid);
    } catch (refusal) {
      const { error, message } = refusal as { error: string; message: string };
      upgraded.reject({ authenticationError: error, message });
      return;
    } finally {
      void login.disconnect();
    }
    if (!isCancelled) await renewRequest(conference);
    upgraded.resolve();
  };
  login.addListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, () => {
    onLoginSuccessful?.();
    void authenticate();
  });
  login.addListener(
    VantroConnectionEvents.CONNECTION_FAILED,
    (connectionError: string, message: string, credentials: unknown) =>
      upgraded.reject({ connectionError, credentials, message }),
  );
  login.connect(id, password);

  const cancel = () => {
    isCancelled = true;
    upgraded.reject({});
    void login.disconnect();
  };
  return Object.assign(upgraded.promise, { cancel });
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
