import type { DeviceFiles } from './types';

const fileAt = (path: string) => {
  const file = window.host.files.get(path);
  if (!file) throw new Error(`There is no file ${path}`);
  return file;
};

export const files: DeviceFiles = {
  directories: { downloads: '/sdcard/Download', cache: '/cache', documents: '/documents' },
  exists: async path => window.host.files.has(path),
  // A path needs no directory here.
  makeDirectory: async () => {},
  async move(from, to) {
    window.host.files.set(to, fileAt(from));
    window.host.files.delete(from);
  },
  async remove(path) {
    fileAt(path);
    window.host.files.delete(path);
  },
  readPicked: async ({ uri, name, type }) =>
    new File([await (await fetch(uri)).blob()], name, { type }),
  async share(path) {
    const link = document.createElement('a');
    link.href = URL.createObjectURL(fileAt(path));
    link.download = path.slice(path.lastIndexOf('/') + 1);
    link.click();
    URL.revokeObjectURL(link.href);
  },
};
