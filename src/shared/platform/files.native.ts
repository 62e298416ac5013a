import { Directory, File, Paths } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import type { DeviceFiles } from './types';

const toPath = ({ uri }: Directory) => decodeURIComponent(new URL(uri).pathname).replace(/\/$/, '');

// A file may be called "Plan #2.pdf".
const toAddress = (path: string) => `file://${path.split('/').map(encodeURIComponent).join('/')}`;

export const files: DeviceFiles = {
  directories: {
    downloads: '/sdcard/Download',
    get cache() {
      return toPath(Paths.cache);
    },
    get documents() {
      return toPath(Paths.document);
    },
  },
  exists: async path => new File(toAddress(path)).exists,
  makeDirectory: async path =>
    new Directory(toAddress(path)).create({ intermediates: true, idempotent: true }),
  move: async (from, to) => new File(toAddress(from)).move(new File(toAddress(to))),
  remove: async path => new File(toAddress(path)).delete(),
  // The phone's forms take whatever has these three.
  readPicked: async ({ uri, name, type }) =>
    ({ name, type, bytes: () => new File(uri).bytes() }) as unknown as Blob,
  share: path => shareAsync(toAddress(path)),
};
