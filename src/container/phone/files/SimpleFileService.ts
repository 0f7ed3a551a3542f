import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { native } from '../Native';
import { codeOf, FileService, NOT_FOUND, reasonOf } from './FileService';
import { SimpleFile } from './SimpleFile';

interface Queue {
  readonly lines: string[];
  /** True if the folder is known to exist. */
  open: boolean;
  /** Resolves when the queue is empty, or when writing has failed. */
  writing?: Promise<void> | undefined;
}

/** Lists, writes and deletes files. Appends lines through one queue for each file. */
export class SimpleFileService {
  private readonly _queues = new Map<string, Queue>();

  appendToFile(path: string, line: string): void {
    const file = FileService.cleanupPath(path);
    const queue = this._queues.get(file) ?? { lines: [], open: false };
    this._queues.set(file, queue);
    queue.lines.push(line);
    queue.writing ??= this.drain(file, queue);
  }

  /** Waits until all pending lines are written, for one file or for all files in a folder. */
  async closeStreams(path: string): Promise<void> {
    const closed = FileService.cleanupPath(path);
    for (const [file, queue] of this._queues) {
      if (file !== closed && !file.startsWith(`${closed}/`)) continue;
      await queue.writing;
      queue.open = false;
    }
  }

  async writeFile(path: string, content: Blob): Promise<void> {
    const file = FileService.cleanupPath(path);
    try {
      await FileService.createDirectory(FileService.parentOf(file));
      await native().files.write(file, content);
    } catch (error) {
      throw new Error(`Cant write file ${path}\n${reasonOf(error)}`, { cause: error });
    }
  }

  /** Returns an empty list if the path doesn't exist or is not a folder. */
  async readDirectory(path: string): Promise<SimpleFile[]> {
    const { files } = native();
    const folder = FileService.cleanupPath(path);
    if ((await files.typeOf(folder).catch(() => undefined)) !== 'DIRECTORY') return [];
    return (await files.list(folder)).map(({ name, type }) => new SimpleFile(`${folder}/${name}`, type));
  }

  async deleteFile(path: string): Promise<void> {
    try {
      await native().files.remove(FileService.cleanupPath(path));
    } catch (error) {
      if (codeOf(error) !== NOT_FOUND)
        throw new Error(`Cant delete file ${path}\n${reasonOf(error)}`, { cause: error });
    }
  }

  /** Writes the waiting lines. Lines that arrive during one write are written together in the next. */
  private async drain(file: string, queue: Queue): Promise<void> {
    try {
      await (queue.open || FileService.createDirectory(FileService.parentOf(file)));
      queue.open = true;
      while (queue.lines.length > 0)
        await native().files.append(file, `${queue.lines.splice(0).join('\n')}\n`);
    } catch {
      queue.open = false;
      // Don't write this error to the log files, because that would cause the next error.
      ContainerConsole.errorInMemory(`Fail to write file data to '${file}'`, this);
    }
    queue.writing = undefined;
  }
}
