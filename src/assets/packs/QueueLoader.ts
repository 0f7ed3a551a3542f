import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { FileLoader } from './FileLoader';
import { expectedSize, type LoadInstruction } from './LoadInstruction';

export interface LoadingProgress {
  loadedBytes: number;
  totalBytes: number;
}

export interface LoadedFile {
  instruction: LoadInstruction;
  content: any;
}

/** Maximum number of files at the same time after a failed attempt, because the connection may be poor. */
const LOADERS_AFTER_RETRY = 6;
const PROGRESS_PAUSE = 400;

/**
 * Loads many files at the same time. Raises "progress", "change" for each file, "error" for each failed file,
 * and "complete" when nothing is left.
 */
export class QueueLoader extends EventCaller {
  /** Maximum number of files at the same time in each queue. */
  static LOADERS_LIMIT = 35;

  /** The latest instruction starts first. */
  private readonly waiting: LoadInstruction[] = [];
  private readonly running: FileLoader[] = [];
  private busy = false;
  private progressTime = -Infinity;
  private _totalSize = 0;
  private _loadedSize = 0;

  /** Bytes of all files added since the last `clear`. */
  get totalSize(): number {
    return this._totalSize;
  }

  get loadedSize(): number {
    return this._loadedSize;
  }

  get currentLoadingInstructions(): LoadInstruction[] {
    return this.running.flatMap(loader => loader.instruction ?? []);
  }

  override destructor(): void {
    super.destructor();
    this.waiting.length = 0;
    for (const loader of this.running.splice(0)) loader.destructor();
  }

  addInstructionToQueue(instruction: LoadInstruction): void {
    this.waiting.push(instruction);
    this._totalSize += expectedSize(instruction);
  }

  addInstructionsToQueue(instructions: readonly LoadInstruction[]): void {
    for (const instruction of instructions) this.addInstructionToQueue(instruction);
  }

  startLoading(): void {
    if (this.busy) QVLog.error(StringUtils.highlightComments("It's downloading already."), this);
    else if (!this.waiting.length) QVLog.error(StringUtils.highlightComments('Nothing to download.'), this);
    else {
      this.busy = true;
      this.startWaiting();
    }
  }

  clear(): void {
    this._totalSize = this._loadedSize = 0;
  }

  private startWaiting(): void {
    while (this.waiting.length && this.running.length < QueueLoader.LOADERS_LIMIT) {
      const loader = new FileLoader({
        progress: this.onProgress,
        complete: this.onComplete,
        error: this.onError,
        warning: this.onWarning,
      });
      this.running.push(loader);
      loader.loadInstruction(this.waiting.pop()!);
    }
  }

  private readonly onProgress = (_loader: FileLoader, total: number, loaded: number) => {
    const now = performance.now();
    if (now - this.progressTime < PROGRESS_PAUSE) return;
    this.progressTime = now;
    this.raiseProgress(Math.max(loaded, this._loadedSize), Math.max(total, this._totalSize));
  };

  private readonly onComplete = (loader: FileLoader, content: unknown) => {
    const instruction = loader.instruction!;
    // The length of a compressed file is unknown, so use the expected size.
    this._loadedSize += loader.totalSize || expectedSize(instruction);
    this.raiseProgress(this._loadedSize, this._totalSize);
    this.callEvent(SimpleCall.CHANGE, { instruction, content } satisfies LoadedFile);
    this.drop(loader);
    if (this.waiting.length) this.startWaiting();
    else if (!this.running.length && !this.destroyed) {
      this.raiseProgress(1, 1);
      this.busy = false;
      this.callEvent(SimpleCall.COMPLETE);
    }
  };

  /**
   * Continues with the next file after a failure. "complete" is raised only after a loaded file, not here.
   */
  private readonly onError = (message: string, loader: FileLoader) => {
    this.busy = false;
    this.drop(loader);
    this.callEvent(SimpleCall.ERROR, message);
    this.startWaiting();
  };

  private readonly onWarning = () => {
    if (QueueLoader.LOADERS_LIMIT === LOADERS_AFTER_RETRY) return;
    QVLog.info(`LOADERS_LIMIT changed from ${QueueLoader.LOADERS_LIMIT} to ${LOADERS_AFTER_RETRY}`, this);
    QueueLoader.LOADERS_LIMIT = LOADERS_AFTER_RETRY;
  };

  private drop(loader: FileLoader): void {
    const index = this.running.indexOf(loader);
    if (index >= 0) this.running.splice(index, 1);
    loader.destructor();
  }

  private raiseProgress(loadedBytes: number, totalBytes: number): void {
    this.callEvent(SimpleCall.PROGRESS, { loadedBytes, totalBytes } satisfies LoadingProgress);
  }
}
