/*
 * Runs one meeting from mount to unmount. The first render makes the container, the feature
 * switches and the store as one run object, and the providers hand them down to the screens. The
 * meeting itself is launched from an effect once the tree is mounted, and the cleanup of that
 * effect stops it. A new evaluation of the script changes the key of the content, which makes
 * React drop the old run and start another.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { Provider } from 'react-redux';
import { createContainer } from './createContainer';
import { createStore } from './createStore';
import type { LaunchParams } from './features/app-lifecycle';
import { AppLocationProvider } from './features/app-lifecycle/ui';
import { launchMeeting } from './launchMeeting';
import { LocalizationManager } from './localization';
import { Navigation } from './navigation/Navigation';
import { ContainerProvider } from './shared/container';
import { FeatureContextManager, FeatureContextManagerProvider } from './shared/feature-contexts';
import { SentryLogger } from './shared/reporting';
import { stopApp } from './stopApp';

// A script that is evaluated anew, as after an update, must not go on with the old services and
// state: another generation mounts everything afresh.
const scope = globalThis as { appCodeGeneration?: number };
/**
 * The count lives on globalThis because variables of the module start afresh: the first evaluation
 * gets 1, the next reads that and gets 2.
 */
const appCodeGeneration = (scope.appCodeGeneration ?? 0) + 1;
scope.appCodeGeneration = appCodeGeneration;

export function App(props: LaunchParams) {
  return <AppContent key={appCodeGeneration} {...props} />;
}

/** One run of the module. Of the properties that come later only the language counts. */
function AppContent(props: LaunchParams) {
  // The function form makes React call startRun for the first render and keep its result. Passing
  // startRun(props) directly would build another container and store at each render.
  const [run] = useState(() => startRun(props));
  const { container, featureManager, store } = run;

  const { language } = props;
  // Layout effects run before ordinary ones, so at the start the language is requested before
  // followRun launches the meeting.
  useLayoutEffect(() => {
    container.get(LocalizationManager).changeLanguage(language);
  }, [container, language]);

  // The run keeps its identity across renders, so a new language or room neither stops the meeting
  // nor launches it again.
  useEffect(() => followRun(run), [run]);

  return (
    <Provider store={store}>
      <AppLocationProvider>
        <ContainerProvider container={container}>
          <FeatureContextManagerProvider featureManager={featureManager}>
            <Navigation />
          </FeatureContextManagerProvider>
        </ContainerProvider>
      </AppLocationProvider>
    </Provider>
  );
}

function startRun(launchParams: LaunchParams) {
  const { url, pinCode } = launchParams;
  const container = createContainer({ ...url, pinCode });
  const featureManager = container.get(FeatureContextManager);
  const [store, persistor] = createStore(container);
  return { launchParams, container, featureManager, store, persistor };
}

function followRun(run: ReturnType<typeof startRun>) {
  const { launchParams, store, persistor } = run;
  const { sentryUserId, url } = launchParams;
  if (sentryUserId) SentryLogger.setUserUUID(sentryUserId);
  SentryLogger.addBreadcrumb({
    type: 'info',
    category: 'app',
    level: 'info',
    data: { url: url.serverURL, room: url.room },
  });

  const unmounted = new AbortController();
  launchMeeting(run, unmounted.signal);
  // The signal is aborted first, so launchMeeting can tell that the run is over before stopApp
  // reaches the store. The persistor pauses last, because redux-persist takes up no changes after
  // that.
  return () => {
    unmounted.abort();
    store.dispatch(stopApp());
    persistor.pause();
  };
}
