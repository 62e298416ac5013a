import blobUtil from 'react-native-blob-util';
import { downloadFile } from './downloadFile';
import { files } from './files';

jest.mock('expo-file-system', () => ({}));
const { config, fetch } = jest.mocked(blobUtil);
const remove = jest.spyOn(files, 'remove').mockResolvedValue();
const exists = jest.spyOn(files, 'exists');

const download = { url: 'https://meldo.test/api/file/1', headers: {}, path: '/cache/plan.pdf' };

function answerWith(outcome: Promise<object>) {
  config.mockReturnValue(blobUtil);
  fetch.mockReturnValue(Object.assign(outcome, { cancel: jest.fn() }) as never);
}

test('an error page is no file', async () => {
  answerWith(Promise.resolve({ info: () => ({ status: 404 }) }));
  await expect(downloadFile(download)).rejects.toThrow('status 404');
  expect(remove).toHaveBeenCalledWith('/cache/plan.pdf');
});

test('the download manager gets a free name, since it would take one without telling', async () => {
  answerWith(Promise.resolve({ info: () => ({}) }));
  exists.mockResolvedValueOnce(true).mockResolvedValueOnce(true).mockResolvedValueOnce(false);
  const path = await downloadFile({ ...download, useDownloadManager: true });
  expect(path).toBe('/cache/plan (2).pdf');
  expect(config).toHaveBeenCalledWith({
    addAndroidDownloads: expect.objectContaining({ path, title: 'plan (2).pdf' }),
  });
  expect(remove).not.toHaveBeenCalled();
});
