import { files, type FileSystemDirectories } from '../platform';

/** Append a slash and a file's name. */
export const getFileSystemDirectories = (): FileSystemDirectories => files.directories;

export const deleteLocalFile = (path: string) => files.remove(path);

/** Ends well when the person dismisses the share sheet, too: the system doesn't tell which. */
export async function shareLocalFile(path: string): Promise<object> {
  await files.share(path);
  return {};
}
