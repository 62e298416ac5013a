import { API_PATH } from '../../../contract/endpoints';
import { getFileSystemDirectories, platformIsAndroid } from '../device';
import type { PermissionsManager } from '../permissions';
import { downloadFile } from '../platform';
import { sanitizeFileName } from '../utilities';

export interface DownloadOptions {
  onProgress?: (report: { progress: number }) => void;
  signal?: AbortSignal;
  /** Shows the download in the phone's notifications and goes on without the app. */
  useAndroidDownloadManager?: boolean;
}

/** Downloads files of the API with the session of the run. */
export class BlobService {
  constructor(
    private readonly serverURL: string | undefined,
    private readonly sessionToken: string | undefined,
    private readonly permissionsManager: PermissionsManager,
  ) {}

  /** Gives the path of the saved file. */
  downloadFileToPath(
    apiPath: string,
    path: string,
    { onProgress, signal, useAndroidDownloadManager = false }: DownloadOptions = {},
  ): Promise<string> {
    return downloadFile({
      url: `${this.serverURL ?? ''}${API_PATH}/${apiPath}`,
      headers: this.sessionToken ? { Authorization: `Session ${this.sessionToken}` } : {},
      path,
      signal,
      useDownloadManager: platformIsAndroid() && useAndroidDownloadManager,
      onProgress:
        onProgress &&
        ((received, total) => {
          // The download manager doesn't know yet how much there is.
          if (received === -1 || total <= 0) return;
          onProgress({ progress: Math.round((received / total) * 100) });
        }),
    });
  }

  async saveFileToDownloads(apiPath: string, fileName: string, subdirectory: string) {
    if ((await this.permissionsManager.request('storage')) !== 'granted') {
      throw new Error('BlobService: storage permission denied');
    }
    const { downloads, documents } = getFileSystemDirectories();
    const directory = platformIsAndroid() ? downloads : `${documents}/${subdirectory}`;
    await this.downloadFileToPath(apiPath, `${directory}/${sanitizeFileName(fileName)}`, {
      useAndroidDownloadManager: true,
    });
  }
}
