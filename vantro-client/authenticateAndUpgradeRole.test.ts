import './testing/trustLocalService';
import { MUC_DOMAIN, SIGNALLING_PATH, XMPP_DOMAIN } from '../contract/signalling';
import type { RunningService } from '../local-service/startService';
import { startService } from '../local-service/startService';
import type { VantroConference } from './VantroConference';
import { authenticateAndUpgradeRole } from './authenticateAndUpgradeRole';
import { VantroConnectionErrors } from './errors';
import { removeGlobalTransport } from './modules/util/logger';

removeGlobalTransport(console);

let service: RunningService;
beforeAll(async () => {
  service = await startService();
});
afterAll(() => service.close());

function upgrade() {
  // Only the first 'http' is replaced, so 'http:' becomes 'ws:' and 'https:' becomes 'wss:'.
  const options = {
    serviceUrl: `${service.url.replace('http', 'ws')}${SIGNALLING_PATH}?room=demo-main`,
    hosts: { domain: XMPP_DOMAIN, muc: MUC_DOMAIN },
  };
  // There is no `room`, so no new conference request could follow a login.
  const conference = { options: { name: 'demo', config: {}, connection: { options } } };
  return authenticateAndUpgradeRole(conference as VantroConference, {
    id: 'anna',
    password: 'secret',
    onCreateResource: () => '1a2b3c4d',
  });
}

test('a refused login says which error it was', async () => {
  await expect(upgrade()).rejects.toMatchObject({
    connectionError: VantroConnectionErrors.SERVER_ERROR,
    credentials: { id: 'anna' },
  });
});

test('cancelling ends it at once', async () => {
  const upgrading = upgrade();
  // Called before anything is awaited, so the empty record settles the promise ahead of an answer
  // from the service.
  upgrading.cancel();
  await expect(upgrading).rejects.toEqual({});
});
