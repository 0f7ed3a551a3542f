/*
 * Downloads one picture, cuts it into steps and registers each step as a texture of a dynamic
 * atlas. The constructor starts this work and doesn't wait for it, so the list of textures is
 * empty at first and the outcome is reported through validateComplete or validateFailed.
 * Destroying the resource, or its downloaded source, gives the textures back to the registry.
 */
import type { Texture } from 'pixi.js';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AtlasName } from '../../display/skins/AtlasName';
import type { ScalableSkinResource } from '../../display/skins/skinResources';
import { AbstractAsynchronousResource } from '../download/AbstractAsynchronousResource';
import { ServerAsset } from '../download/ServerAsset';
import { ServerAssets } from '../download/ServerAssets';
import type { ServerImageAsset } from '../download/ServerImageAsset';
import { CanvasUtils } from '../images/CanvasUtils';
import { DEFAULT_INDEX } from './LocalScalableResource';
import type { SkinConfig } from './SkinConfig';
import { TextureRegistry } from './TextureRegistry';

/** Downloaded picture that contains one icon in several sizes. */
export class ServerScalableResource extends AbstractAsynchronousResource implements ScalableSkinResource {
  private _source: ServerImageAsset | undefined;
  private readonly _atlasId: string;
  private _textures: Texture[] = [];
  private _defaultIndex: number;

  constructor(
    id: string,
    private readonly _url: string,
    config: SkinConfig = {},
  ) {
    super(id);
    this._atlasId = config.dynamicAtlasId || AtlasName.ICONS;
    this._defaultIndex = Number(config.defaultIndex) || DEFAULT_INDEX;
    // Must stay last: configurate runs synchronously up to its first await and uses the fields set
    // above.
    void this.configurate();
  }

  get textures(): readonly Texture[] {
    return this._textures;
  }

  get defaultIndex(): number {
    return this._defaultIndex;
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    // The base class decides whether the resource is really destroyed. If it isn't, the textures
    // must stay registered.
    if (!this.destroyed) return;
    this._source?.removeEvent(SimpleCall.DESTROYING, this.destructor, this);
    this._source = undefined;
    this._textures.forEach((_, index) =>
      TextureRegistry.unregisterTexture(this.imageId(index), this._atlasId),
    );
    this._textures = [];
  }

  protected override async configurate(): Promise<void> {
    try {
      this._source = await ServerAssets.receive(ServerAsset.IMAGE, this._url);
      // The resource may be destroyed during the download. Textures registered after that would
      // stay in the atlas, because the destructor has already run.
      if (this.destroyed) return;
      const image = this._source?.image;
      if (!image) return this.validateFailed('Fail to receive image asset');
      const steps = CanvasUtils.extractScalableImages(image);
      if (!steps.length) return this.validateFailed('Fail to slice image asset');
      this._source!.addEvent(SimpleCall.DESTROYING, this.destructor, this);
      for (const [index, step] of steps.entries()) {
        const imageId = this.imageId(index);
        const texture = TextureRegistry.receiveTextureDynamic(step, imageId, this._atlasId);
        if (!texture) throw new Error(`Atlas ${this._atlasId} can not take ${imageId}`);
        // Steps are added in order, so an index here gives the same id again in the destructor. If
        // a later step fails, the earlier ones are still listed and can be unregistered.
        this._textures.push(texture);
      }
      // With three steps, index 2 is kept. With two steps it would point past the end, so it
      // becomes 0.
      if (this._defaultIndex >= steps.length) this._defaultIndex = 0;
    } catch (error) {
      return this.validateFailed('Fatal while prepare scalable resource', error);
    }
    // Outside the try block, so an error thrown here isn't reported as a failed preparation.
    this.validateComplete();
  }

  private imageId(index: number): string {
    return `${this.id}[${index}]`;
  }
}
