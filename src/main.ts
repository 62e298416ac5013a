import { App } from './App';
import { initTranslations } from './localization';
import { wrapWithSentry } from './navigation/wrapWithSentry';
import { SentryLogger } from './shared/reporting';

SentryLogger.init();
initTranslations();

/** What the host starts, on the phone and in a browser. */
export const Root = wrapWithSentry(App);
