import { App } from './App';
import { initTranslations } from './localization';
import { wrapWithSentry } from './navigation/wrapWithSentry';
import { loadFonts } from './shared/meldo-ui-kit/typography';
import { SentryLogger } from './shared/reporting';

SentryLogger.init();
initTranslations();
loadFonts().catch(error => SentryLogger.logError(error));

/** What the host starts, on the phone and in a browser. */
export const Root = wrapWithSentry(App);
