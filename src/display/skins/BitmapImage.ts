/*
 * Shows the picture of an image source that may be ready now or later. A source that is already
 * valid is shown at once, another one is validated first, and both ways end in validated, which
 * either builds the texture or drops the source. Sizes go from setSize to the source, and an
 * update of the source comes back through updateTexture, which crops the picture for the current
 * size. An empty _source means that the image was released or lost its source, so late updates and
 * validations stop early.
 */
import { gsap } from 'gsap';
import { Texture } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCallModifier } from '../../core/events/EventCallModifier';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { MaskSkin } from '../objects/MaskSkin';
import { SimpleImage } from '../objects/SimpleImage';
import type { FillType } from './scaleTypes';
import type { ImageSkinResource } from './skinResources';
import { SkinScaleType } from './SkinScaleType';
import { TextureUtils } from './TextureUtils';

/**
 * This only declares the type of the marker. The class receives the marker at the end of the file.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Can be clipped by the shape in a style text. An empty text means no mask. */
    ISmartMask: { smartMask: string };
  }
}

export interface BitmapImageConfig {
  scaleType?: string;
  fillType?: FillType;
  /** In seconds. 0 disables the fade. */
  fadeOnValid?: number;
}

const DEFAULT_FADE = 0.22;
/**
 * The core width and height of an image whose source turned out to be invalid.
 */
const INVALID_SIZE = 10;

/** Shows one image with a scale type and an alignment. An image that loads later fades in. */
export class BitmapImage extends SimpleImage {
  /**
   * A type outside this list is logged, but it is still passed on to TextureUtils.
   */
  static readonly supportedScaleTypes: readonly string[] = [
    SkinScaleType.PROPORTIONAL,
    SkinScaleType.NONE,
    SkinScaleType.FIT,
    SkinScaleType.FIT_VERTICAL,
    SkinScaleType.STRETCH,
  ];

  private _source: ImageSkinResource | undefined;
  private readonly _scaleType: string;
  private readonly _fillType: FillType;
  private readonly _fadeOnValid: number;
  /**
   * The alpha that the owner has set. It is kept apart from the fade, so the owner can change it
   * during the fade-in: 0.5 at a fade of 0.4 is displayed as 0.2.
   */
  private _coreAlpha = 1;
  private _fade = 1;
  private _fading: gsap.core.Tween | undefined;
  private _valid = false;
  /**
   * The size of the picture divided by its density. Until the source has answered, the size of the
   * base class applies.
   */
  private _coreSize: Size | undefined;
  /**
   * The texture made for the scale type. It belongs to this image and must be destroyed here. It
   * is undefined while the source's own texture is shown.
   */
  private _modifiedTexture: Texture | undefined;
  private _smartMaskConfig = '';
  private _smartMaskEntity: MaskSkin | undefined;
  private _laidOut = false;

  constructor(source: ImageSkinResource, config?: BitmapImageConfig | null) {
    super();
    this._source = source;
    this._scaleType = config?.scaleType || SkinScaleType.STRETCH;
    this._fillType = config?.fillType;
    // Checks the type, because 0 is a valid value that must not be replaced by the default.
    this._fadeOnValid = typeof config?.fadeOnValid === 'number' ? config.fadeOnValid : DEFAULT_FADE;
    // Must come last. A valid source runs through validated right here and needs the fields above.
    this.configurate();
  }

  protected override release(): void {
    gsap.killTweensOf(this);
    // The fade tweens a separate object, so killTweensOf(this) doesn't reach it.
    this._fading?.kill();
    super.release();
    this.smartMask = '';
    this.clearSource();
    this._coreSize = undefined;
  }

  override get valid(): boolean {
    return this._valid && !this.destroyed;
  }

  override getCoreSize(): Size {
    return this._coreSize ?? super.getCoreSize();
  }

  override get alpha(): number {
    return this._coreAlpha * this._fade;
  }

  override set alpha(value: number) {
    this._coreAlpha = value;
    super.alpha = this.alpha;
  }

  /** The progress of the fade-in. */
  get fade(): number {
    return this._fade;
  }

  set fade(value: number) {
    this._fade = value;
    super.alpha = this.alpha;
  }

  override setSize(width: number, height: number): void {
    const { _width, _height } = this;
    super.setSize(width, height);
    // An unchanged size must not make the source draw again.
    if (_width === this._width && _height === this._height) return;
    this._laidOut = true;
    this.followMask();
    this._source?.renderSize(this._width, this._height);
  }

  override renderSize(width: number, height: number): void {
    const density = this._source?.density ?? 1;
    // The frame is measured in pixels of the texture: a width of 100 at density 2 needs 200
    // pixels.
    TextureUtils.updateTextureFrame(
      this._source?.texture,
      this._modifiedTexture,
      width * density,
      height * density,
      this._scaleType,
      this._fillType,
    );
    super.renderSize(width, height);
  }

  get smartMask(): string {
    return this._smartMaskConfig;
  }

  set smartMask(value: string) {
    if (value === this._smartMaskConfig) return;
    this._smartMaskConfig = value;
    if (!value) {
      // The mask is detached before it is destroyed, so the image doesn't refer to a destroyed
      // object.
      this.mask = null;
      this._smartMaskEntity?.destructor();
      this._smartMaskEntity = undefined;
    } else if (this._smartMaskEntity) {
      this._smartMaskEntity.config = value;
    } else {
      this._smartMaskEntity = new MaskSkin(value);
      // The renderer's sprites don't allow children by default. The mask must be a child to move
      // with the image.
      this.allowChildren = true;
      this.mask = this.addChild(this._smartMaskEntity);
    }
    this.followMask();
  }

  eventSourceUpdate(): void {
    if (!this._source) return;
    QVLog.info(`[skins][image] Bitmap image source update!\n${this._source.id}`, this);
    const first = !this.hasTexture;
    this.updateTexture();
    // Raises the event that validated held back while there was no texture. Later updates only
    // replace the picture.
    if (first && this.hasTexture) this.callEvent(SimpleCall.VALID + EventCallModifier.ONCE, true);
  }

  eventSourceDestroyed(): void {
    QVLog.error(`[skins][image] Who destroy resource..?\n Image id: ${this._source?.id}`, this);
    this.clearSource();
  }

  /** Waits until the source is valid. Shows it immediately if it already is. */
  private configurate(): void {
    const source = this._source!;
    if (source.valid) {
      this.validated(source, true);
      return;
    }
    if (this._fadeOnValid > 0) this.fade = 0;
    // Promise.resolve accepts a plain result as well as a promise. In both cases validated runs
    // after the constructor has finished.
    void Promise.resolve(source.validate()).then(valid => this.validated(source, valid));
  }

  /** Doesn't animate the image itself, because the owner may stop all tweens of the image. */
  private fadeIn(): void {
    const state = { fade: this._fade };
    const onUpdate = () => void (this.fade = state.fade);
    this._fading = gsap.to(state, { fade: 1, duration: this._fadeOnValid, ease: 'sine.out', onUpdate });
  }

  private validated(source: ImageSkinResource, valid: boolean): void {
    // The image was released during the validation. clearSource has already run and won't see this
    // source again.
    if (!this._source) {
      if (AppInfo.debugLaunch) QVLog.error(`[skins][image] Destroyed before validate?!\n${source.id}`, this);
      // Some sources only know after the download that they belong to a single image.
      if (source.dynamic) source.destructor();
      return;
    }
    if (valid) {
      // clearSource removes these listeners, so it must use the same functions and the same scope.
      source.addEvent(SimpleCall.UPDATE, this.eventSourceUpdate, this);
      source.addEvent(SimpleCall.DESTROYING, this.eventSourceDestroyed, this);
      this.checkScaleType(source);
      this.updateTexture();
      if (this._fade < 1) this.fadeIn();
    } else {
      this.clearSource();
      this._coreSize = new Size(INVALID_SIZE, INVALID_SIZE);
      QVLog.warn(`[skins][image] Invalid bitmap image source!\n${source.id}`, this);
    }
    // Set before the event is raised, so that listeners that read valid get the new result.
    this._valid = valid;
    // If the source draws itself for a given size, wait for it. Don't wait if there is no size yet.
    const awaited = valid && !this.hasTexture && this._laidOut && this._width && this._height;
    // A 40 x 40 image without a texture leaves the event to eventSourceUpdate. With a width or
    // height of 0, the event is raised now.
    if (!awaited) this.callEvent(SimpleCall.VALID + EventCallModifier.ONCE, valid);
  }

  private checkScaleType({ id }: ImageSkinResource): void {
    if (BitmapImage.supportedScaleTypes.includes(this._scaleType)) return;
    const indent = ' '.repeat(17);
    QVLog.error(
      `[skins][image] Scaling type scale='${this._scaleType}',\n${indent}fill='${this._fillType}'\n${id} is not supported`,
      this,
    );
  }

  private get hasTexture(): boolean {
    return this.texture !== Texture.EMPTY;
  }

  private updateTexture(): void {
    const source = this._source!;
    const { texture, density = 1 } = source;
    // The empty texture means that the picture isn't drawn yet.
    const drawn = texture && texture !== Texture.EMPTY;
    // A drawn picture is measured in pixels, so 200 x 100 at density 2 becomes 100 x 50. The size
    // that the source reports itself is used as it is.
    const size = drawn ? TextureUtils.extractCoreSize(texture) : source.getCoreSize();
    if (drawn) size.setTo(size.width / density, size.height / density);
    this._coreSize = size;
    // A core size of 0 becomes 1 here, while getCoreSize still returns 0.
    this._defaultWidth = this._coreSize.width || 1;
    this._defaultHeight = this._coreSize.height || 1;
    if (texture) {
      const old = this._modifiedTexture;
      const shown = drawn ? TextureUtils.createTextureWithScaleType(texture, this._scaleType) : texture;
      // The source's own texture isn't stored, because otherwise the next update would destroy it.
      this._modifiedTexture = shown === texture ? undefined : shown;
      this.texture = shown;
      // Destroyed only after the new texture is set, so the sprite doesn't hold a destroyed one.
      old?.destroy();
    }
    if (!this._width || !this._height) return;
    // The new texture doesn't have the crop for the current size yet.
    this.renderSize(this._width, this._height);
    this.followMask();
  }

  private clearSource(): void {
    const source = this._source;
    this.texture = Texture.EMPTY;
    this._modifiedTexture?.destroy();
    this._modifiedTexture = this._source = undefined;
    if (!source) return;
    // Removed before the source is destroyed, so its DESTROYING event doesn't come back to this
    // image.
    source.removeEvent(SimpleCall.UPDATE, this.eventSourceUpdate, this);
    source.removeEvent(SimpleCall.DESTROYING, this.eventSourceDestroyed, this);
    // A dynamic source belongs to this image alone. Other sources may still be in use and are only
    // released.
    if (source.dynamic) source.destructor();
  }

  /** Fits the mask to the displayed size, independent of the scale of the sprite. */
  private followMask(): void {
    const mask = this._smartMaskEntity;
    if (!mask) return;
    mask.setSize(this._width, this._height);
    // The mask inherits the scale of the sprite, so the inverse cancels it: 0.5 becomes 2. A scale
    // of 0 counts as 1 to avoid a division by zero.
    mask.scale.set(1 / (this.scale.x || 1), 1 / (this.scale.y || 1));
  }
}

Interfaces.mark(BitmapImage, 'ISmartMask', 'ITintable');
