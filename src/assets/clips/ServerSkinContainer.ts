/*
 * Waits for one downloaded resource and shows it as a picture, a Lottie clip or a raster clip,
 * chosen by the class of its real resource. The constructor either calls validate at once or lets
 * the resource's VALID event call it. The container then gives the new child its own size, adds it
 * and raises VALID itself with the same result. Sizes, hits and release go through the child in
 * _shown, which is undefined until then.
 */
import type { PointData } from 'pixi.js';
import { EventCallModifier } from '../../core/events/EventCallModifier';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { BitmapImage } from '../../display/skins/BitmapImage';
import type { SkinObject } from '../../display/skins/SkinObject';
import { AsyncImageResource } from '../atlas/AsyncImageResource';
import type { SkinConfig } from '../atlas/SkinConfig';
import type { UnknownImageResource } from '../atlas/UnknownImageResource';
import { AnimatedResource } from '../images/AnimatedResource';
import { LottieResource } from '../images/LottieResource';
import { clipClasses } from './clipClasses';

/** Shows a download that may be a picture or an animation. */
export class ServerSkinContainer extends InteractiveContainer {
  private _shown: SkinObject | undefined;

  constructor(
    private readonly _resource: UnknownImageResource,
    private _config?: SkinConfig,
  ) {
    super();
    // A resource that is already valid is shown before the constructor returns.
    if (_resource.valid) this.validate('', _resource, true);
    else _resource.addEvent(SimpleCall.VALID, this.validate, this);
  }

  get valid(): boolean {
    return this._resource.valid;
  }

  getCoreSize(): Size | undefined {
    return this._shown?.getCoreSize();
  }

  override setSize(width: number, height: number): void {
    super.setSize(width, height);
    this._shown?.setSize(width, height);
  }

  /**
   * Only a picture can be hit. While nothing is shown, and for animations, the answer is false.
   */
  contains(point: PointData): boolean {
    const shown = this._shown;
    return shown instanceof BitmapImage && shown.containsPoint(shown.toLocal(point, this));
  }

  validate(_type: string, _target: UnknownImageResource, valid: boolean): void {
    this._resource.removeEvent(SimpleCall.VALID, this.validate, this);
    if (valid) {
      this._shown = this.createShown();
      if (!this._shown) {
        const { realResource, id } = this._resource;
        QVLog.error(`Unknown resource type received ${String(realResource)} for ${id}`, this);
        return;
      }
      // setSize may have been called while there was no child, so the size kept by the container
      // is applied now.
      this._shown.setSize(this.width, this.height);
      this.addElement(this._shown);
    }
    this.callEvent(SimpleCall.VALID + EventCallModifier.ONCE, valid);
  }

  protected override release(): void {
    // Without this, a download that ends later would still call validate on a released container.
    this._resource.removeEvent(SimpleCall.VALID, this.validate, this);
    super.release();
    this._shown?.destructor();
    // The container owns the resource it was given and destroys it together with the child.
    this._resource.destructor();
    this._shown = this._config = undefined;
  }

  private createShown(): SkinObject | undefined {
    const { realResource } = this._resource;
    if (realResource instanceof AsyncImageResource) return new BitmapImage(realResource, this._config);
    if (realResource instanceof LottieResource) {
      return new clipClasses.LottieClip(realResource, 0, this._config);
    }
    if (realResource instanceof AnimatedResource) {
      return new clipClasses.RasterClip(realResource, 0, this._config);
    }
    return undefined;
  }
}

Interfaces.mark(ServerSkinContainer, 'ICoreSize');
