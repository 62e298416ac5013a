/*
 * Tests the cache against the browser's version of the platform files, with a map in place of a
 * disk and a real SHA-256 digest.
 */
import { files } from '../platform';
import { FileCache } from './FileCache';

jest.mock('../platform', () => jest.requireActual('../platform/files.web'));
jest.mock('expo-crypto', () => ({
  CryptoDigestAlgorithm: { SHA256: 'sha256' },
  digestStringAsync: async (algorithm: string, text: string) =>
    jest.requireActual('node:crypto').createHash(algorithm).update(text).digest('hex'),
}));

/**
 * Lives through all tests, which is why the second one uses another key.
 */
const kept = new Map<string, string>();
Object.assign(globalThis, { window: { host: { files: kept } } });

const write = async (path: string) => {
  kept.set(path, 'image');
  return path;
};

test('keeps a file under its key, downloaded once', async () => {
  const download = jest.fn(write);
  const cache = new FileCache('backgrounds');
  // The second call joins the first one's running download. The later call comes from a new
  // FileCache with no running entry, so it must find the file itself.
  const [first, second] = await Promise.all([
    cache.getOrDownload('../../escape', download),
    cache.getOrDownload('../../escape', download),
  ]);
  const third = await new FileCache('backgrounds').getOrDownload('../../escape', download);

  expect(download).toHaveBeenCalledTimes(1);
  expect([second, third]).toEqual([first, first]);
  // One segment of word characters shows that the key's "../" never reaches the path.
  expect(first).toMatch(/^\/cache\/backgrounds\/\w+$/);
  expect(await files.exists(first)).toBe(true);
});

test('a download that breaks off leaves no file', async () => {
  const cache = new FileCache('backgrounds');
  // Writes first and fails afterwards, so a partial file exists, but only under the ".part" path.
  // The next call therefore downloads again.
  const breaksOff = async (path: string) => {
    await write(path);
    throw new Error('offline');
  };
  await expect(cache.getOrDownload('beach', breaksOff)).rejects.toThrow('offline');

  const again = jest.fn(write);
  await cache.getOrDownload('beach', again);
  expect(again).toHaveBeenCalled();
});
