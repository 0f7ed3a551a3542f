import { ContainerConsole } from '../../../core/container/ContainerConsole';
import type { EntryType } from '../Native';
import { FileService } from './FileService';

/** Entry of a folder. `data` is set once the file is read. */
export class SimpleFile {
  readonly path: string;
  readonly name: string;
  readonly extension: string;
  data: Blob | undefined;

  constructor(
    path: string,
    readonly type: EntryType,
  ) {
    this.path = FileService.cleanupPath(path);
    this.name = this.path.slice(this.path.lastIndexOf('/') + 1);
    this.extension = /\.([^.]*)$/.exec(this.name)?.[1] ?? '';
  }

  async read(): Promise<boolean> {
    if (this.type === 'DIRECTORY') return true;
    const url = FileService.pathToUrl(this.path);
    try {
      this.data = await FileService.readFileAsBlob(url);
      return true;
    } catch {
      ContainerConsole.error(`Fail to read file:\n  url='${url}'\n  path='${this.path}'`, this);
      return false;
    }
  }
}
