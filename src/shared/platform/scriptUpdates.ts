import { checkForUpdateAsync, fetchUpdateAsync, isEnabled } from 'expo-updates';
import type { ScriptUpdates } from './types';

export const scriptUpdates: ScriptUpdates = {
  async find() {
    // A host app that brings its own script has no update service.
    if (!isEnabled) return undefined;
    const { manifest } = await checkForUpdateAsync();
    return manifest && { label: manifest.id };
  },
  async install() {
    const { isNew } = await fetchUpdateAsync();
    return isNew;
  },
};
