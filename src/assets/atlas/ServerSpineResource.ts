/*
 * Builds skeleton data from a downloaded archive that holds a JSON skeleton, an atlas picture and
 * an atlas text. The skeleton is read first, then the atlas is taken from TextureRegistry or
 * registered there, and both are combined once the atlas is prepared. Either await can outlast the
 * resource, so each is followed by a check of `destroyed`. Destroying the source destroys the
 * resource too.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import type { SkinSourceResource } from '../../display/skins/skinResources';
import { readSkeletonOf, type SkeletonData } from '../../display/skins/spine';
import { AbstractAsynchronousResource } from '../download/AbstractAsynchronousResource';
import type { ArchiveAsset } from '../download/ArchiveAsset';
import { ArchiveDataType } from '../download/ArchiveDataType';
import { ServerAsset } from '../download/ServerAsset';
import { ServerAssets } from '../download/ServerAssets';
import type { SkinConfig } from './SkinConfig';
import { TextureRegistry } from './TextureRegistry';

/** Default name of the skeleton and the atlas in an archive. */
export const DEFAULT_ID = 'main';

/** Resource of a skeleton that can be stretched to a size. */
export interface SpineSkinResource extends SkinSourceResource {
  /** True if it was created for one clip and is destroyed with it. */
  readonly dynamic: boolean;
  /** Skeleton, ready to be shown. */
  readonly data: SkeletonData | undefined;
  /** Original JSON data of the skeleton. */
  readonly raw: object | undefined;
}

/** Skeleton of a downloaded archive. Skeletons with the same atlas share its textures. */
export class ServerSpineResource extends AbstractAsynchronousResource implements SpineSkinResource {
  private _source: ArchiveAsset | undefined;
  private readonly _skeletonId: string;
  private readonly _atlasId: string;
  private _raw: object | undefined;
  private _data: SkeletonData | undefined;

  constructor(
    id: string,
    private readonly _url: string,
    config: SkinConfig = {},
  ) {
    super(id);
    this._skeletonId = config.skeletonId || DEFAULT_ID;
    this._atlasId = config.atlasId || DEFAULT_ID;
    void this.configurate();
  }

  get data(): SkeletonData | undefined {
    return this._data;
  }

  get raw(): object | undefined {
    return this._raw;
  }

  renderSize(): void {}

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    // The base class may leave the resource alive, and then its data must stay.
    if (!this.destroyed) return;
    this._source?.removeEvent(SimpleCall.DESTROYING, this.destructor, this);
    // Only the references of this resource are dropped. The atlas stays in the registry, where
    // other skeletons can find it under the same key.
    this._source = this._raw = this._data = undefined;
  }

  protected override async configurate(): Promise<void> {
    const { _skeletonId, _atlasId, _url } = this;
    try {
      const source = (this._source = await ServerAssets.receive(ServerAsset.ARCHIVE, _url));
      if (this.destroyed) return;
      if (!source) return this.validateFailed('Fail to receive spine asset');
      // Added before the atlas is prepared, so that the loss of the archive during that wait also
      // destroys this resource.
      source.addEvent(SimpleCall.DESTROYING, this.destructor, this);
      const raw = source.read(ArchiveDataType.JSON, `${_skeletonId}.json`);
      if (!raw) return this.validateFailed(`Fail to receive skeleton '${_skeletonId}'`);
      // Set before the atlas is ready, so `raw` can be present while `data` is still undefined,
      // also after a failure below.
      this._raw = raw;

      // The skeleton name isn't part of the key. Two skeletons of one archive that both use the
      // atlas "main" get the same key, and the second one skips reading the picture and the text.
      const key = `${_url}#${_atlasId}`;
      if (!TextureRegistry.hasUniversalAtlas(key)) {
        const image = source.read(ArchiveDataType.IMAGE, `${_atlasId}.png`);
        const text = source.read(ArchiveDataType.TEXT, `${_atlasId}.atlas`);
        if (!image || !text) {
          // The two flags tell which file is absent: `main[true,false]` means that the picture was
          // found but the text wasn't.
          return this.validateFailed(`Fail to receive atlas ${_atlasId}[${Boolean(image)},${Boolean(text)}]`);
        }
        TextureRegistry.registerUniversalAtlas(key, image, text);
      }
      const atlas = await TextureRegistry.getUniversalAtlas(key)!.prepare();
      // Without this check, a resource destroyed during the preparation would get its data back
      // and report success.
      if (this.destroyed) return;
      if (!atlas) throw new Error(`Atlas ${_atlasId} can not be read`);
      this._data = readSkeletonOf(atlas, raw);
    } catch (error) {
      return this.validateFailed('Fatal while prepare spine resource', error);
    }
    this.validateComplete();
  }
}
