import { files } from './files';
import type { DownloadFile } from './types';

const PROGRESS_INTERVAL_MS = 100;

export const downloadFile: DownloadFile = async ({ url, headers, path, signal, onProgress }) => {
  const response = await fetch(url, { headers, signal, credentials: 'omit' });
  if (!response.ok) throw new Error(`The download failed with status ${response.status}`);

  const total = Number(response.headers.get('content-length') ?? -1);
  const chunks: Uint8Array<ArrayBuffer>[] = [];
  let received = 0;
  let reportedAt = performance.now();
  const reader = response.body!.getReader();
  for (;;) {
    const { done, value } = await reader.read();
    if (done) break;
    chunks.push(value);
    received += value.length;
    if (performance.now() - reportedAt < PROGRESS_INTERVAL_MS) continue;
    reportedAt = performance.now();
    onProgress?.(received, total);
  }
  onProgress?.(received, received);

  const type = response.headers.get('content-type') ?? '';
  window.host.files.set(path, new Blob(chunks, { type }));
  // There the person looks for it: in a browser, that is the browser's own downloads.
  if (path.startsWith(`${files.directories.downloads}/`)) await files.share(path);
  return path;
};
