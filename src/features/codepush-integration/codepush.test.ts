import { createStore } from '../../createStore';
import { NetworkManager } from '../../shared/api';
import { Container } from '../../shared/container';
import { MetricsService } from '../../shared/metrics';
import { runCodePushSync } from '../../shared/platform';
import { SentryLogger } from '../../shared/reporting';
import { setAppState } from '../app-lifecycle';
import { initCodePush } from '.';

jest.mock('../../shared/platform', () => ({
  ...jest.requireActual('../../shared/platform'),
  runCodePushSync: jest.fn(),
}));
const sync = jest.mocked(runCodePushSync);

function start({ isGoodConnection }: { isGoodConnection: boolean }) {
  const container = new Container();
  const send = jest.fn();
  const network = { waitForReady: async () => {}, isGoodConnection: () => isGoodConnection };
  container.bind(NetworkManager, () => network as unknown as NetworkManager);
  container.bind(MetricsService, () => ({ send }) as unknown as MetricsService);
  return { store: createStore(container)[0], send };
}
const settle = () => new Promise(resolve => setTimeout(resolve, 0));

test.each([
  ['at the start', true, [initCodePush()], 1],
  ['when the app comes back', true, [setAppState('inactive'), setAppState('active')], 1],
  ['not when it goes away', true, [setAppState('background')], 0],
  ['not on a poor line', false, [initCodePush()], 0],
])('looks for an update %s', async (_name, isGoodConnection, actions, times) => {
  const { store } = start({ isGoodConnection });
  actions.forEach(action => store.dispatch(action));
  await settle();
  expect(sync).toHaveBeenCalledTimes(times);
});

test('tells analytics about an update, and the reports why one failed', async () => {
  const logError = jest.spyOn(SentryLogger, 'logError').mockImplementation();
  const refused = new Error('refused');
  sync.mockImplementation(async callbacks => {
    callbacks.onUpdateDownloading({ label: 'v7' });
    callbacks.onUpdateInstall({ label: 'v7' });
    callbacks.onUpdateError(refused);
  });
  const { store, send } = start({ isGoodConnection: true });
  store.dispatch(initCodePush());
  await settle();
  expect(send.mock.calls).toEqual([
    ['codePushUpdateDownloading', { label: 'v7' }],
    ['codePushUpdateInstalled', { label: 'v7' }],
  ]);
  expect(logError).toHaveBeenCalledWith(new Error('CODE_PUSH_UPDATE_ERROR'), refused);
});
