/*
 * Shows a picture from the server and can darken it with a black rectangle on top. Setting
 * blackout creates or fades the rectangle, and the layout keeps it as large as the picture.
 */
import { ServerImage } from '../../controls/images/ServerImage';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { SkinScaleType } from '../../display/skins/SkinScaleType';
import { SkinType } from '../../display/skins/SkinType';
import type { ImageConfig } from '../../display/style/ImageConfig';

/** Picture of a banner. A black cover can darken it. */
export class CoveredImage extends ServerImage {
  protected override DEFAULT_IMAGE_CONFIG: ImageConfig = {
    scaleType: SkinScaleType.PROPORTIONAL,
    dynamicAtlasId: 'banners',
  };
  protected override _imageType: SkinType = SkinType.UNKNOWN_IMAGE;
  private _cover: SimpleShape | undefined;

  /** Alpha of the black cover. */
  get blackout(): number {
    return this._cover?.alpha ?? 0;
  }

  set blackout(value: number) {
    // The cover is created at the first positive value and then kept: 0.5 creates it, and a later
    // 0 just makes it transparent.
    if (value > 0)
      this._cover ??= this.addChild(
        Object.assign(new SimpleShape('rect'), { shapeColor: 0, clickable: false }),
      );
    if (this._cover) this._cover.alpha = value;
    // A new cover gets its size in drawLayout, so a layout is needed.
    this.invalidateSize();
  }

  override drawLayout(): void {
    super.drawLayout();
    this._cover?.setSize(this.width, this.height);
  }
}
