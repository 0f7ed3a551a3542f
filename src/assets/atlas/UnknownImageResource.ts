/*
 * Downloads an asset whose kind is known only once it arrives, and wraps it in an image or
 * animation resource that holds the content. The constructor starts the download, the asset's
 * resourceType decides the class of the inner resource, and the wrapper then takes over that
 * resource's validity. The two also end together: destroying either one destroys the wrapper,
 * which destroys the inner resource.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { AtlasName } from '../../display/skins/AtlasName';
import { AbstractAsynchronousResource } from '../download/AbstractAsynchronousResource';
import { ServerAsset } from '../download/ServerAsset';
import { ServerAssets } from '../download/ServerAssets';
import type { ServerImageAsset } from '../download/ServerImageAsset';
import type { AnimatedResource } from '../images/AnimatedResource';
import { animationClasses } from '../images/animationClasses';
import { readLottie } from '../images/readLottie';
import { ResourceType } from '../packs/ResourceType';
import { AsyncImageResource } from './AsyncImageResource';
import type { SkinConfig } from './SkinConfig';

export type RealResource = AsyncImageResource | AnimatedResource;

/** Download that may be a picture or an animation. */
export class UnknownImageResource extends AbstractAsynchronousResource {
  /**
   * Undefined until the download has succeeded, and again after destruction.
   */
  private _realResource: RealResource | undefined;

  constructor(
    id: string,
    private readonly _url: string,
    private readonly _config: SkinConfig = {},
  ) {
    super(id);
    // Must follow super(), because _url and _config are assigned only after it returns.
    void this.configurate();
  }

  override get dynamic(): boolean {
    // SkinsResources stores only resources that are not dynamic, so each request for an unknown
    // type creates a new instance.
    return true;
  }

  get realResource(): RealResource | undefined {
    return this._realResource;
  }

  override destructor(): void {
    if (this.destroyed) return;
    const real = this._realResource;
    // The listeners go first, otherwise destroying the inner resource would call back into this
    // method.
    real?.removeEvent(SimpleCall.DESTROYING, this.destructor, this);
    real?.removeEvent(SimpleCall.VALID, this.eventRealValidate, this);
    real?.destructor();
    super.destructor();
    this._realResource = undefined;
  }

  protected override async configurate(): Promise<void> {
    let asset: ServerImageAsset | undefined;
    try {
      asset = await ServerAssets.receive(ServerAsset.IMAGE, this._url);
      if (!asset) QVLog.error(`[skins][resource] Unknown image asset is not loaded: ${this._url}`, this);
    } catch (error) {
      QVLog.error(`[skins][resource] Unknown image asset error: ${StringUtils.extractError(error)}`, this);
    }
    // The destructor may have run during the download. Continuing would create an inner resource
    // that nobody destroys.
    if (this.destroyed) return;
    let real: RealResource | undefined;
    try {
      real = asset && this.createReal(asset);
    } catch (error) {
      return this.validateFailed('JSON parse error', error);
    }
    if (!real) return this.validateFailed('Fail to receive image asset');
    this._realResource = real;
    real.addEvent(SimpleCall.DESTROYING, this.destructor, this);
    // An inner resource that is already valid is accepted at once, without waiting for an event.
    if (real.valid) this.validateComplete();
    else real.addEvent(SimpleCall.VALID, this.eventRealValidate, this);
  }

  private createReal({ resourceType, image, source }: ServerImageAsset): RealResource | undefined {
    const { id, _config } = this;
    if (resourceType === ResourceType.IMAGE) return new AsyncImageResource(id, image!, _config, true);
    if (resourceType === ResourceType.VECTOR_IMAGE) {
      // The atlas id comes after the spread, so it overrides one from the config.
      return new AsyncImageResource(id, image!, { ..._config, dynamicAtlasId: AtlasName.SVG }, true);
    }
    const Animation = animationClasses[resourceType ?? ''];
    // A type without an animation class gives undefined, which the caller reports as a failure.
    if (!Animation) return undefined;
    const animation = new Animation(id, _config);
    const isDocument = resourceType === ResourceType.LOTTIE;
    animation.source = isDocument ? readLottie(source!) : source;
    return animation;
  }

  private eventRealValidate(_type: string, _target: RealResource, valid: boolean): void {
    if (valid) this.validateComplete();
    else this.validateFailed('Invalid content');
  }
}
