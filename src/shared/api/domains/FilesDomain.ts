import { buildPath } from '../../../../contract/endpoint';
import { endpoints } from '../../../../contract/endpoints';
import { type PickedFile, files } from '../../platform';
import { BaseMeldoDomain } from '../BaseMeldoDomain';
import { callEndpoint } from '../callEndpoint';

// A video over a phone's line takes its time.
const UPLOAD_TIMEOUT_MS = 10 * 60_000;

export class FilesDomain extends BaseMeldoDomain {
  async uploadRoomFile({ file, roomName }: { file: PickedFile; roomName: string }) {
    const form = new FormData();
    form.append('file', await files.readPicked(file));
    return callEndpoint(this.restApiService, endpoints.files.uploadRoomFile, {
      path: { roomName },
      body: form,
      timeoutMs: UPLOAD_TIMEOUT_MS,
    });
  }

  async downloadFile({ fileId, fileName }: { fileId: string; fileName: string }) {
    await this.blobService.saveFileToDownloads(getFilePath(fileId), fileName, 'files');
  }
}

/** Of a file of the API, as the downloader takes it. The id may come from somebody else. */
export const getFilePath = (fileId: string) =>
  buildPath(endpoints.files.file.path, { fileId }).slice(1);
