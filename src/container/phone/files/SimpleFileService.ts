import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { native } from '../Native';
import { codeOf, FileService, NOT_FOUND, reasonOf } from './FileService';
import { SimpleFile } from './SimpleFile';

interface Queue {
  readonly lines: string[];
  /** Its folder is known to exist. */
  open: boolean;
  /** Ends when the queue is empty, or stuck. */
  writing?: Promise<void> | undefined;
}

/** Lists, writes and deletes files; appends lines through one queue for each file. */
export class SimpleFileService {
  private readonly _queues = new Map<string, Queue>();

  appendToFile(path: string, line: string): void {
    const file = FileService.cleanupPath(path);
    const queue = this._queues.get(file) ?? { lines: [], open: false };
    this._queues.set(file, queue);
    queue.lines.push(line);
    queue.writing ??= this.drain(file, queue);
  }

  /** Waits for the writes under way, of one file or of all below a folder. */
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

  /** Empty for what is missing or no folder. */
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

  /** All lines that came during one write go into the next. */
  private async drain(file: string, queue: Queue): Promise<void> {
    try {
      await (queue.open || FileService.createDirectory(FileService.parentOf(file)));
      queue.open = true;
      while (queue.lines.length > 0)
        await native().files.append(file, `${queue.lines.splice(0).join('\n')}\n`);
    } catch {
      queue.open = false;
      // Not for the log files: their failure would feed itself.
      ContainerConsole.errorInMemory(`Fail to write file data to '${file}'`, this);
    }
    queue.writing = undefined;
  }
}
