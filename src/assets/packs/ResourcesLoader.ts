import { ClientVersion } from '../../core/environment/ClientVersion';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { DownloadMethod } from './DownloadMethod';
import type { ConditionResult, LoadConditionRecord } from './LoadCondition';
import type { LoadInstruction, PackEntry } from './LoadInstruction';
import { makeRecord, type Resource } from './makeRecord';
import { decideEntry, listFiles, type PackDescription } from './packFiles';
import { QueueLoader, type LoadedFile, type LoadingProgress } from './QueueLoader';
import { ResourceType } from './ResourceType';

/** Loaded resources by theme and id. */
export type ResourceMap = Map<string, Map<string, Resource>>;

/** Estimated size of a pack description in bytes, for the progress. */
const DESCRIPTION_SIZE = 2000;
/** Matches the file name of a description without a query. */
const BARE_DESCRIPTION = /resources\.json[^?]*$/;

/**
 * Loads resource packs: first their descriptions, then all files in them. Raises "progress", "complete" with
 * all resources, and "error".
 */
export class ResourcesLoader extends EventCaller {
  /** Entry name that marks the download of a description. */
  static readonly DOWNLOAD_INSTRUCTION = 'downloadInstruction';

  private readonly queue = new QueueLoader();
  private conditions: readonly LoadConditionRecord[] = [];
  private resources: ResourceMap = new Map();
  private _loading = false;

  constructor() {
    super();
    this.queue.addEvent(SimpleCall.COMPLETE, this.onQueueComplete, this);
    this.queue.addEvent(SimpleCall.CHANGE, this.onFileLoadComplete, this);
    this.queue.addEvent(SimpleCall.ERROR, this.onQueueError, this);
    this.queue.addEvent(SimpleCall.PROGRESS, this.onQueueProgress, this);
  }

  /** True from `load` until "complete" or "error". */
  get loading(): boolean {
    return this._loading;
  }

  override destructor(): void {
    super.destructor();
    this.queue.destructor();
    this.resources.clear();
    this.conditions = [];
  }

  /** @param urls addresses of the pack descriptions */
  load(urls: readonly string[], conditions: readonly LoadConditionRecord[] = []): void {
    this._loading = true;
    this.conditions = conditions;
    for (const url of urls) {
      this.queue.addInstructionToQueue({
        path: BARE_DESCRIPTION.test(url) ? `${url}?v=${ClientVersion.version}` : url,
        downloadMethod: DownloadMethod.JSON,
        loadingInfo: { type: ResourceType.JSON, name: ResourcesLoader.DOWNLOAD_INSTRUCTION, size: 0 },
        estimatedSize: DESCRIPTION_SIZE,
      });
    }
    this.queue.startLoading();
  }

  /** Returns the files in a pack description. */
  parseResourcePackInfo(
    url: string,
    description: PackDescription,
    test = (entry: PackEntry) => this.isResourceIncluded(entry),
  ): LoadInstruction[] {
    return listFiles(url, description, test);
  }

  isResourceIncluded(entry: PackEntry): ConditionResult {
    return decideEntry(entry, this.conditions);
  }

  /** Creates the resource of a loaded file, or adds the file to its existing resource. */
  createResource(instruction: LoadInstruction, content: unknown): void {
    const { id = '', theme = '' } = instruction;
    const themes = theme.split('|').map(name => {
      let resources = this.resources.get(name);
      if (!resources) this.resources.set(name, (resources = new Map()));
      return resources;
    });
    const known = themes.find(resources => resources.has(id))?.get(id);
    const resource = makeRecord(instruction, content, known);
    for (const resources of themes) resources.set(id, resource);
  }

  private onFileLoadComplete(_type: string, _queue: QueueLoader, { instruction, content }: LoadedFile): void {
    if (isDescription(instruction)) {
      this.queue.addInstructionsToQueue(this.parseResourcePackInfo(instruction.path, content));
    } else this.createResource(instruction, content);
  }

  /** Raises no progress while descriptions are loading, because the total size is unknown. */
  private onQueueProgress(_type: string, queue: QueueLoader, progress: LoadingProgress): void {
    if (!queue.currentLoadingInstructions.some(isDescription)) this.callEvent(SimpleCall.PROGRESS, progress);
  }

  private onQueueComplete(): void {
    const { resources } = this;
    this._loading = false;
    this.resources = new Map();
    this.queue.clear();
    this.callEvent(SimpleCall.COMPLETE, resources);
  }

  private onQueueError(_type: string, _queue: QueueLoader, message: string): void {
    this._loading = false;
    this.callEvent(SimpleCall.ERROR, message);
  }
}

function isDescription({ downloadMethod, loadingInfo }: LoadInstruction): boolean {
  return downloadMethod === DownloadMethod.JSON && loadingInfo.name === ResourcesLoader.DOWNLOAD_INSTRUCTION;
}
