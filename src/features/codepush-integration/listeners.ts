/*
 * Starts a code push sync at two moments, on the init action and on a return from the background.
 * Both go through one function that first waits for the network and gives up on a poor connection.
 * The sync's progress goes out as metrics, its failures as error logs.
 */
import { NetworkManager } from '../../shared/api';
import { MetricsAction, MetricsService } from '../../shared/metrics';
import { runCodePushSync } from '../../shared/platform';
import { SentryLogger } from '../../shared/reporting';
import { type AppExtra, createActionListener } from '../../shared/store';
import { appInBackgroundSelector, setAppState } from '../app-lifecycle';
import { initCodePush } from './actions';

/** An update is large: on a poor or metered line it waits for the next return to the app. */
async function runCodePushSyncIfNetworkIsGood({ getDependency }: Pick<AppExtra, 'getDependency'>) {
  const networkManager = getDependency(NetworkManager);
  const metrics = getDependency(MetricsService);
  await networkManager.waitForReady();
  // Asked after the wait, so the answer doesn't rest on a network state that isn't known yet.
  // Giving up schedules nothing; the next trigger asks anew.
  if (!networkManager.isGoodConnection()) return;
  const reportError = (error: unknown) =>
    SentryLogger.logError(new Error('CODE_PUSH_UPDATE_ERROR'), error);
  await runCodePushSync({
    onUpdateDownloading: ({ label }) =>
      metrics.send(MetricsAction.CodePushUpdateDownloading, { label }),
    onUpdateInstall: ({ label }) => metrics.send(MetricsAction.CodePushUpdateInstalled, { label }),
    onLocalPackageInstallError: reportError,
    onUpdateError: reportError,
  });
}

export const runCodePushSyncOnForegroundListener = createActionListener({
  // Compares the states before and after the action: background to active passes, active to active
  // doesn't.
  trigger: (action, state, previousState) =>
    setAppState.match(action) &&
    appInBackgroundSelector(previousState) &&
    !appInBackgroundSelector(state),
  effect: (_action, api) => runCodePushSyncIfNetworkIsGood(api),
});

export const runCodePushSyncOnStartListener = createActionListener({
  trigger: initCodePush,
  effect: (_action, api) => runCodePushSyncIfNetworkIsGood(api),
});

export const codepushIntegrationActionListeners = [
  runCodePushSyncOnForegroundListener,
  runCodePushSyncOnStartListener,
];
