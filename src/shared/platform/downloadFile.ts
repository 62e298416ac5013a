import blobUtil from 'react-native-blob-util';
import { createAbortError } from '../utilities';
import { files } from './files';
import type { DownloadFile } from './types';

export const downloadFile: DownloadFile = async ({
  url,
  headers,
  path,
  signal,
  useDownloadManager,
  onProgress,
}) => {
  const target = useDownloadManager ? await findFreePath(path) : path;
  if (signal?.aborted) throw createAbortError();

  const name = target.slice(target.lastIndexOf('/') + 1);
  const config = useDownloadManager
    ? {
        addAndroidDownloads: {
          useDownloadManager: true,
          notification: true,
          title: name,
          description: name,
          path: target,
        },
      }
    : { path: target };
  const task = blobUtil.config(config).fetch('GET', url, headers);
  if (onProgress) task.progress({ interval: 100 }, onProgress);
  const cancel = () => void task.cancel();
  signal?.addEventListener('abort', cancel);
  try {
    const answer = await task;
    // The download manager tells no status: it fails by itself.
    const { status } = answer.info();
    if (status >= 300) throw new Error(`The download failed with status ${status}`);
    return target;
  } catch (error) {
    // An error page or the first half of the file.
    await files.remove(target).catch(() => undefined);
    throw signal?.aborted ? createAbortError() : error;
  } finally {
    signal?.removeEventListener('abort', cancel);
  }
};

/** The download manager never overwrites a file: it takes another name and doesn't tell. */
async function findFreePath(path: string): Promise<string> {
  const [, stem, extension = ''] = /^(.*?)(\.[^./]+)?$/s.exec(path)!;
  let free = path;
  for (let count = 1; await files.exists(free); count++) free = `${stem} (${count})${extension}`;
  return free;
}
