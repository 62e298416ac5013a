import { browser } from './EngineCapabilities';

let runInLiteMode = false;
let ssrcRewriting = false;

/** The switches of the whole process. The connection that was made last has set them. */
export const FeatureFlags = {
  init(flags: { runInLiteMode?: boolean; ssrcRewritingEnabled?: boolean }): void {
    runInLiteMode = Boolean(flags.runInLiteMode);
    ssrcRewriting = Boolean(flags.ssrcRewritingEnabled);
  },

  isRunInLiteModeEnabled(): boolean {
    return runInLiteMode && browser.supportsInsertableStreams();
  },

  isSsrcRewritingSupported(): boolean {
    return ssrcRewriting;
  },
};
