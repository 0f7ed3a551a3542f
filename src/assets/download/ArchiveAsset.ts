import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { ResourceType } from '../packs/ResourceType';
import type { ArchiveData } from './ArchiveData';
import { FileUtils } from './FileUtils';
import { ServerAssetRoot } from './ServerAssetRoot';

/** Zip archive from a server, with all its entries unpacked. */
export class ArchiveAsset extends ServerAssetRoot {
  private bytes: Blob | undefined = undefined;
  private _data: ArchiveData[] | undefined = undefined;

  constructor(url: string) {
    super(url, 40_000);
  }

  /** Entries in archive order. */
  get data(): ArchiveData[] | undefined {
    return this._data;
  }

  /** Returns the content of the entry with exactly this path. If there are several, returns the last one. */
  read(_type: string, path: string): any {
    return this._data?.findLast(entry => entry.path === path)?.data;
  }

  override destructor(): void {
    super.destructor();
    this.bytes = this._data = undefined;
  }

  protected async processResponse(response: Response): Promise<boolean> {
    this.bytes = await response.blob();
    return true;
  }

  protected override detectResourceType(): ResourceType {
    return ResourceType.ZIP;
  }

  protected async processResult(): Promise<boolean> {
    try {
      this._data = await FileUtils.readZip(this.bytes!);
      return true;
    } catch (error) {
      QVLog.error(`[assets][resource] Cant parse archive..\n${StringUtils.extractError(error)}`, this);
      return false;
    } finally {
      this.bytes = undefined;
    }
  }
}
