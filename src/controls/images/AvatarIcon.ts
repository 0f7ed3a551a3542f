/*
 * Puts a frame around the picture that `ServerImage` loads and fades. `drawStyles` takes the
 * background and the border from the skins and sets the child index at which the base class
 * inserts its pictures, so the order stays background, pictures, border. `formImageConfig` adds
 * the mask and the atlas to each picture loaded from an address, and `drawLayoutImage` insets the
 * pictures by the padding, while the frame covers the full size.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { ShapeStyle } from '../../core/geometry/ShapeStyle';
import { AtlasName } from '../../display/skins/AtlasName';
import type { SkinObject } from '../../display/skins/SkinObject';
import type { ImageConfig } from '../../display/style/ImageConfig';
import { Style } from '../contracts/Style';
import { ServerImage } from './ServerImage';

/**
 * A player's avatar between a background and a border. The picture has a padding, is cut to a shape and is
 * packed into the atlas of avatars.
 */
export class AvatarIcon extends ServerImage {
  static readonly SKIN_BORDER = 'Border';
  static readonly SKIN_BACKGROUND = 'Background';

  /** The id of the avatar. */
  id = '';

  /**
   * Replaces the proportional scaling of the base class, so a scale type can only come from the
   * style.
   */
  protected override DEFAULT_IMAGE_CONFIG: ImageConfig = {};
  private _padding = PixelPadding.ZERO;
  private _sourceMask: ShapeStyle | undefined;
  private _borderSkin = '';
  private _backgroundSkin = '';
  private _border: SkinObject | undefined;
  private _background: SkinObject | undefined;

  override destructor(): void {
    // The base class releases its own pictures but doesn't know the two frame skins.
    this.releaseFrame();
    super.destructor();
  }

  override configurate(): void {
    // Has to run before the base method, which already inserts the first picture at
    // `_imagePosition`.
    this.drawStyles();
    super.configurate();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._padding = this._configurator!.padding(Style.PADDING, PixelPadding.ZERO);
  }

  /** If empty, the border is the skin name followed by "Border". */
  get borderSkin(): string {
    return this._borderSkin;
  }

  set borderSkin(value: string) {
    if (value === this._borderSkin) return;
    this._borderSkin = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  /** If empty, the background is the skin name followed by "Background". */
  get backgroundSkin(): string {
    return this._backgroundSkin;
  }

  set backgroundSkin(value: string) {
    if (value === this._backgroundSkin) return;
    this._backgroundSkin = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  /** The shape of the picture. A change applies to pictures that are loaded later. */
  get maskConfig(): string {
    return this._sourceMask?.config ?? '';
  }

  set maskConfig(value: string) {
    if (value === this.maskConfig) return;
    this._sourceMask = value ? new ShapeStyle(value) : undefined;
    this.invalidateProperties();
    this.invalidateSize();
  }

  override drawStyles(): void {
    this.releaseFrame();
    // A skin without a source gives undefined, so a theme may leave out either part of the frame.
    const take = (skin: string) => (this.hasSource(skin) ? this.getSkin(skin) : undefined);
    this._background = take(this._backgroundSkin || this.skin + AvatarIcon.SKIN_BACKGROUND);
    this._border = take(this._borderSkin || this.skin + AvatarIcon.SKIN_BORDER);
    if (this._background) this.addChildAt(this._background, 0);
    if (this._border) this.addChild(this._border);
    // With a background at index 0 the pictures start at 1, otherwise at 0. Both places are below
    // the border, which was added last.
    this._imagePosition = this._background ? 1 : 0;
  }

  override drawLayout(): void {
    if (!this.width || !this.height) return;
    super.drawLayout();
    this._background?.setSize(this.width, this.height);
    this._border?.setSize(this.width, this.height);
  }

  protected override formImageConfig(): ImageConfig {
    const style = this._configurator!;
    // Drops the mask of the style. Only `maskConfig` can give the picture a shape.
    const { sourceMask: _ofStyle, ...config } = super.formImageConfig();
    return {
      ...config,
      ...(this._sourceMask && { sourceMask: this._sourceMask }),
      ...(!style.boolean('dynamicTexture') && { dynamicAtlasId: AtlasName.AVATARS }),
      isMultiScaleImage: style.boolean('imageResize', AppInfo.desktop),
    };
  }

  /**
   * Also places the picture that is loading and the one that fades out, so they line up during a
   * cross-fade. With a width of 50 and 2.4 on both sides, the picture is 45.2 wide, rounded to 45.
   */
  protected override drawLayoutImage(entity: SkinObject): void {
    if (!this.width || !this.height) return;
    const { top, left, right, bottom } = this._padding.convert(this.conv, this);
    entity.setPosition(left, top);
    entity.setSize(Math.round(this.width - left - right), Math.round(this.height - top - bottom));
  }

  private releaseFrame(): void {
    this.storeSkin(this._border);
    this.storeSkin(this._background);
    // Emptying the fields keeps a later call from storing the same skins twice, for example when
    // the destructor follows `drawStyles`.
    this._border = this._background = undefined;
  }
}
