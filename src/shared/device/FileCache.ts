import { CryptoDigestAlgorithm, digestStringAsync } from 'expo-crypto';
import { files } from '../platform';

/** Files of one kind, kept on the device until the system needs the space. */
export class FileCache {
  private readonly directory: string;
  private readonly running = new Map<string, Promise<string>>();

  constructor(name: string) {
    this.directory = `${files.directories.cache}/${name}`;
  }

  /**
   * Gives the path of the file that is kept under the key. If there is none, `download` writes it
   * to the path that it is given and resolves to that path.
   */
  getOrDownload(key: string, download: (path: string) => Promise<string>): Promise<string> {
    let file = this.running.get(key);
    if (!file) {
      file = this.find(key, download).finally(() => this.running.delete(key));
      this.running.set(key, file);
    }
    return file;
  }

  private async find(key: string, download: (path: string) => Promise<string>) {
    // Keys come from other people, so they may not choose the file's name.
    const name = await digestStringAsync(CryptoDigestAlgorithm.SHA256, key);
    const path = `${this.directory}/${name}`;
    if (await files.exists(path)) return path;

    await files.makeDirectory(this.directory);
    // A download that breaks off must not pass for the file the next time.
    await files.move(await download(`${path}.part`), path);
    return path;
  }
}
