/**
 * One person in a process of his own, for a test that steers it: each message is a call of the
 * conference, `[method, ...arguments]`, and everything that he hears goes back as
 * `[event, ...details]`.
 */
import './trustLocalService';
import {
  VantroConferenceEvents,
  VantroConnectionEvents,
  createConnection,
  initLib,
  setLogLevel,
} from '..';
import type { VantroConference } from '..';
import { MUC_DOMAIN, XMPP_DOMAIN } from '../../contract/signalling';
import { VantroParticipant } from '../VantroParticipant';

const [serviceUrl = '', conferenceId = ''] = process.argv.slice(2);

const describe = (detail: unknown) =>
  detail instanceof VantroParticipant
    ? {
        id: detail.getId(),
        name: detail.getDisplayName(),
        isModerator: detail.isModerator(),
        hand: detail.getProperty('raisedHand'),
      }
    : detail;
const tell = (event: string, ...details: unknown[]) =>
  process.send?.([event, ...details.map(describe)]);

setLogLevel('error');
initLib({});
const connection = createConnection(undefined, undefined, {
  serviceUrl,
  hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
});
connection.addEventListener(VantroConnectionEvents.CONNECTION_FAILED, code =>
  tell('CONNECTION_FAILED', code),
);
connection.addEventListener(VantroConnectionEvents.CONNECTION_ESTABLISHED, () => {
  const conference = connection.initVantroConference(conferenceId, { p2p: { enabled: false } });
  for (const [name, event] of Object.entries(VantroConferenceEvents)) {
    conference.on(event, (...details) => tell(name, ...details));
  }
  process.on('message', ([method, ...details]: [keyof VantroConference, ...unknown[]]) => {
    (conference[method] as (...details: unknown[]) => unknown)(...details);
  });
  tell('ready', conference.myUserId());
});
connection.connect();
