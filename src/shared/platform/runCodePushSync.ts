import { scriptUpdates } from './scriptUpdates';
import type { UpdatePackage } from './types';

export interface UpdateCallbacks {
  onUpdateDownloading(update: UpdatePackage): void;
  onUpdateInstall(update: UpdatePackage): void;
  onLocalPackageInstallError(error: unknown): void;
  onUpdateError(error: unknown): void;
}

// It starts with the next run, and until then the service goes on offering it.
let installedLabel: string | undefined;

/** Brings the module's script up to date. A meeting goes on with the script that it began with. */
export async function runCodePushSync(callbacks: UpdateCallbacks) {
  try {
    const update = await scriptUpdates.find();
    if (!update || update.label === installedLabel) return;
    callbacks.onUpdateDownloading(update);
    if (await scriptUpdates.install()) {
      installedLabel = update.label;
      callbacks.onUpdateInstall(update);
    } else {
      callbacks.onLocalPackageInstallError(new Error(`Update ${update.label} was refused`));
    }
  } catch (error) {
    callbacks.onUpdateError(error);
  }
}
