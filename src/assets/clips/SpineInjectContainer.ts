import { Texture, type Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Size } from '../../core/geometry/Size';
import type { RootContainer } from '../../display/objects/RootContainer';
import { CacheContainer } from '../../display/objects/CacheContainer';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { Resolution } from '../../display/stage/Resolution';
import { DataSprite } from '../../display/binding/DataSprite';

/** Contains an element in a slot of a skeleton, and centres it on the slot. */
export class SpineInjectContainer extends DataSprite {
  constructor(private readonly _element: Container) {
    super();
    this.addChild(_element as RootContainer);
    // Components configure themselves on the stage, but the picture may be needed immediately.
    DisplayUtils.configurate(this, Resolution.stage);
    if (!Interfaces.check(_element, 'IEventCaller')) return;
    _element.addEvent(SimpleCall.RESIZE, this.eventListenerElementResize, this);
    this.drawLayout();
  }

  /** True if the element is still in this container. */
  get filled(): boolean {
    return this._element.parent === this;
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    this.drawLayout();
  }

  drawLayout(): void {
    const { _element } = this;
    _element.x = Math.round((this.width - _element.width) / 2);
    _element.y = Math.round((this.height - _element.height) / 2);
  }

  /** Returns a picture of the element's current state. The caller must destroy it. */
  generateTexture(): Texture {
    const picture = CacheContainer.getScreenshot(this);
    const texture = picture?.texture ?? new Texture();
    picture?.destroy();
    return texture;
  }

  /** Shows only the middle part. */
  addMask({ width, height }: Pick<Size, 'width' | 'height'>): void {
    const mask = new MaskSkin();
    mask.setSize(width, height);
    mask.setPosition(Math.round((this.width - width) / 2), Math.round((this.height - height) / 2));
    this.addElement(mask);
    this.mask = mask;
  }

  protected override release(): void {
    if (Interfaces.check(this._element, 'IEventCaller')) {
      this._element.removeEvent(SimpleCall.RESIZE, this.eventListenerElementResize, this);
    }
    super.release();
  }

  private eventListenerElementResize(): void {
    this.drawLayout();
    this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(SpineInjectContainer, 'ITintable');
