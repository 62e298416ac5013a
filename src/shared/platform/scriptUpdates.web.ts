import type { ScriptUpdates } from './types';

export const scriptUpdates: ScriptUpdates = {
  find: () => window.host.scriptUpdates.find(),
  install: () => window.host.scriptUpdates.install(),
};
