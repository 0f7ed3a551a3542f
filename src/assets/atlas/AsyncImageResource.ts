/*
 * Turns a picture into a texture and keeps that texture fit for the size and pixel ratio at which
 * it is shown. `configurate` obtains the source, measures it and either generates a raster texture
 * or leaves a vector image until a size is known. Later calls of `renderSize`, changes of the
 * pixel ratio and the loss of an atlas lead back to the same drawing methods, which replace
 * `_texture` and `_imageId` together. Raster drawing is asynchronous, so a request number decides
 * which result counts; vector drawing is synchronous.
 */
import { Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { FigureType } from '../../core/geometry/FigureType';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import { AtlasName } from '../../display/skins/AtlasName';
import { ClientAtlasSkinData } from '../../display/skins/ClientAtlasSkinData';
import { fitImage } from '../../display/skins/scaleTypes';
import type { ImageSkinResource } from '../../display/skins/skinResources';
import { SkinScaleType } from '../../display/skins/SkinScaleType';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { AbstractAsynchronousResource } from '../download/AbstractAsynchronousResource';
import { LocalImageAsset } from '../download/LocalImageAsset';
import { ServerAsset } from '../download/ServerAsset';
import { ServerAssets } from '../download/ServerAssets';
import type { ServerImageAsset } from '../download/ServerImageAsset';
import { CanvasUtils, type DrawableImage } from '../images/CanvasUtils';
import { ImageResizer } from '../images/ImageResizer';
import { ResourceType } from '../packs/ResourceType';
import type { SkinConfig, VectorSkin } from './SkinConfig';
import { TextureRegistry } from './TextureRegistry';

/**
 * Picture as a texture, from a download or from memory. Vector images are drawn again for each new size, and
 * so are raster images with `isMultiScaleImage`. If the atlas loses the texture, it is created again.
 */
export class AsyncImageResource extends AbstractAsynchronousResource implements ImageSkinResource {
  private _source: ServerImageAsset | LocalImageAsset<DrawableImage> | undefined;
  private _vector = false;
  /**
   * Undefined for a texture outside the atlases, which this resource must destroy itself. Vector
   * images switch to the SVG atlas whatever the configuration says.
   */
  private _atlasId: string | undefined;
  private readonly _coreSize = new Size();
  /**
   * Size of the box before the pixel ratio is applied, 0 until the first valid `renderSize`. It
   * never returns to 0.
   */
  private _renderWidth = 0;
  private _renderHeight = 0;
  private _texture: Texture | undefined;
  /** Name of the texture in the registry. */
  private _imageId: string;
  private _vectorFrame: AtlasFrame | undefined;
  /** Number of raster textures requested so far. Only the latest one is shown. */
  private _request = 0;

  /**
   * @param source an address, or the picture itself
   * @param owned true if it is destroyed together with the object that shows it
   */
  constructor(
    id: string,
    source: string | DrawableImage,
    private readonly _config: SkinConfig = {},
    private readonly _owned = false,
  ) {
    super(id);
    this._imageId = id;
    this._atlasId = _config.dynamicAtlasId;
    if (typeof source !== 'string') {
      // A picture from memory brings no type, so the chosen atlas decides whether it counts as a
      // vector image.
      const type = this._atlasId === AtlasName.SVG ? ResourceType.VECTOR_IMAGE : ResourceType.IMAGE;
      this._source = new LocalImageAsset(source, type);
    }
    // Nothing waits for the promise, as errors end in `validateFailed`. A vector picture from
    // memory meets no `await`, so its loading finishes before the constructor returns.
    void this.configurate(typeof source === 'string' ? source : undefined);
  }

  override get dynamic(): boolean {
    // Until the download ends `_vector` is false, so for a vector image the answer may change from
    // false to true.
    return this._owned || this._vector || Boolean(this._config.isMultiScaleImage);
  }

  get texture(): Texture | undefined {
    return this._texture;
  }

  /** Raster images that are drawn for their size have one pixel for each pixel of the screen. */
  get density(): number {
    return this.resized ? Resolution.stage.devicePixelRatio : 1;
  }

  get dynamicAtlasId(): string | undefined {
    return this._atlasId;
  }

  get svgConfig(): VectorSkin | undefined {
    return this._config.svgConfig;
  }

  getCoreSize(): Size {
    return this._coreSize;
  }

  renderSize(width: number, height: number): void {
    // The negated comparisons turn away NaN as well as zero and negative sizes.
    if (!(width > 0) || !(height > 0)) return;
    if (width === this._renderWidth && height === this._renderHeight) return;
    this._renderWidth = width;
    this._renderHeight = height;
    if (this.valid) this.render();
  }

  /** Draws a vector image so large that one unit of the image takes `qualityScale` pixels. */
  generateVectorSourceTexture(qualityScale: number): void {
    const image = this._source?.image as HTMLImageElement | undefined;
    const { _texture, _imageId } = this;
    this.unlisten();
    let texture: Texture | undefined;
    if (image) {
      // The browser draws a vector image at the size of its element. For a core size of 24 by 24
      // and a scale of 1.5 this gives 36 by 36 pixels.
      image.width = Math.round(this._coreSize.width * qualityScale);
      image.height = Math.round(this._coreSize.height * qualityScale);
      this._imageId = `${this.id}::${qualityScale}`;
      const smoothing = !this.svgConfig?.noSmoothing;
      const { sourceMask } = this._config;
      const masked = sourceMask && sourceMask.config !== FigureType.RECTANGLE;
      const picture = masked ? CanvasUtils.extractImage(image, sourceMask) : image;
      texture = TextureRegistry.receiveTextureDynamic(
        picture,
        this._imageId,
        this._atlasId!,
        true,
        smoothing,
      );
    }
    if (!texture) QVLog.error('[skins][image] Fail to receive image asset', this);
    this._texture = texture ?? Texture.EMPTY;
    this.listen();
    this.giveBack(_texture, _imageId);
  }

  /** Returns the frame of a sliced image for the scale of the current texture. */
  generateVectorSource(qualityScale: number): AtlasFrame {
    const ratio = Resolution.stage.devicePixelRatio;
    const scale = qualityScale / ratio;
    const { slice, ob } = this.svgConfig ?? {};
    const texture = this._texture ?? Texture.EMPTY;
    const { x, y, width, height } = texture.frame;
    const { width: coreWidth, height: coreHeight } = this._coreSize;
    // `s` is rounded to whole pixels and then divided by the ratio again. At a ratio of 2 and a
    // quality scale of 2.5, a core width of 21 gives 52.5, rounded to 53, so 26.5 units. `scale`
    // is 1.25 then, and a slice line at 10 moves to 13.
    const frame: AtlasFrame = {
      s: {
        w: Math.round(coreWidth * qualityScale) / ratio,
        h: Math.round(coreHeight * qualityScale) / ratio,
      },
      f: { x, y, w: width, h: height },
      scaleType: SkinScaleType.NONE,
    };
    const scaled = (lines: number[] = []) => lines.map(line => Math.round(line * scale));
    if (slice) frame.l = { x: scaled(slice.x), y: scaled(slice.y) };
    if (ob) {
      const { t = 0, r = 0, b = 0, l = 0, c = 0 } = ob;
      frame.ob = { t: t * scale, r: r * scale, b: b * scale, l: l * scale, c: c * scale };
    }
    // The field is about to be replaced, and it is what leads to the textures of the previous
    // frame, so they are destroyed first.
    this.dropVectorFrame();
    ClientAtlasSkinData.generateFrameTextures(frame, texture.source);
    return (this._vectorFrame = frame);
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    // The base class may leave the resource alive, in which case its source, texture and listeners
    // must stay.
    if (!this.destroyed) return;
    this._source?.removeEvent(SimpleCall.DESTROYING, this.destructor, this);
    this._source = undefined;
    Resolution.stage.removeEvent(ResolutionCall.DPI_CHANGED, this.regenerate, this);
    this.unlisten();
    this.dropVectorFrame();
    this.giveBack(this._texture, this._imageId);
    this._texture = undefined;
  }

  protected override async configurate(url?: string): Promise<void> {
    try {
      if (url !== undefined) {
        this._source = await ServerAssets.receive(ServerAsset.IMAGE, url);
        // The resource may have been destroyed during the download, and no listeners may be added
        // then.
        if (this.destroyed) return;
      }
      const image = this._source?.image;
      if (!this._source || !image) return this.validateFailed('Fail to receive image asset');
      const { naturalWidth, naturalHeight } = image as HTMLImageElement;
      // Canvases and bitmaps have no natural size, and an image may report 0, so `width` and
      // `height` step in.
      this._coreSize.setTo(naturalWidth || image.width, naturalHeight || image.height);
      this._source.addEvent(SimpleCall.DESTROYING, this.destructor, this);
      this._vector = this._source.resourceType === ResourceType.VECTOR_IMAGE;
      if (this._vector) this._atlasId = AtlasName.SVG;
      else await this.generateRasterTexture();
      if (this.destroyed) return;
      if (this.resized) Resolution.stage.addEvent(ResolutionCall.DPI_CHANGED, this.regenerate, this);
    } catch (error) {
      return this.validateFailed('Fatal while prepare image resource', error);
    }
    const { _renderWidth, _renderHeight } = this;
    this.validateComplete();
    // A listener may have requested another size, which is already drawn.
    const unchanged = _renderWidth === this._renderWidth && _renderHeight === this._renderHeight;
    if (_renderWidth && unchanged && this.valid) this.render();
  }

  /** Creates the texture again for a new size. Plain raster images don't need that. */
  private render(): void {
    if (this._vector) {
      this.generateVectorSourceTexture(this.qualityScale);
      this.callEvent(SimpleCall.UPDATE);
    } else if (this.resized) void this.regenerate();
  }

  private get resized(): boolean {
    return !this._vector && Boolean(this._config.isMultiScaleImage);
  }

  /**
   * Pixels per unit of the image. For an image of 100 by 50 in a box of 300 by 100 at a ratio of
   * 2, the factors are 3 and 2: FIT takes 2 * 2 = 4, other types take 3 * 2 = 6. The `|| 1` avoids
   * a division by zero.
   */
  private get qualityScale(): number {
    const ratio = Resolution.stage.devicePixelRatio;
    const [across, down] = [
      this._renderWidth / (this._coreSize.width || 1),
      this._renderHeight / (this._coreSize.height || 1),
    ];
    if (this._config.scaleType !== SkinScaleType.FIT) return across * ratio;
    // In a long box, the image is only as large as the short side allows. It is never drawn larger than its
    // box.
    return Math.min(across, down) * Math.max(ratio, 1);
  }

  /**
   * Callers don't wait for this method, so it catches errors itself. If drawing fails, the
   * previous texture stays in use.
   */
  private async regenerate(): Promise<void> {
    try {
      await this.generateRasterTexture();
    } catch (error) {
      QVLog.error(`[skins][image] ${this.id}\n${StringUtils.extractError(error)}`, this);
    }
  }

  private async generateRasterTexture(): Promise<void> {
    // Taken before the first `await`. If the box changes again while this call draws, the number
    // moves on and the older result is dropped below.
    const request = ++this._request;
    const image = this._source?.image;
    const { sourceMask, scaleType = SkinScaleType.STRETCH, fillType } = this._config;
    const { _atlasId, resized } = this;
    if (!image || (resized && !this._renderWidth)) {
      this._texture = Texture.EMPTY;
      return;
    }
    const ratio = Resolution.stage.devicePixelRatio;
    const width = Math.round(this._renderWidth * ratio);
    const height = Math.round(this._renderHeight * ratio);
    const masked = sourceMask && sourceMask.config !== FigureType.RECTANGLE;
    let imageId = this.id;
    // Images of unknown type with different masks have the same id.
    if (masked) imageId += `[${sourceMask.config}]`;
    // Each size is a texture of its own in the registry: image `a` in a box of 50 by 30 at a ratio
    // of 2 becomes `a(100x60)`. The default STRETCH adds no tag.
    if (resized) {
      if (scaleType !== SkinScaleType.STRETCH) imageId += `[${scaleType},${String(fillType ?? '')}]`;
      imageId += `(${width}x${height})`;
    }

    let texture = TextureRegistry.getTexture(imageId, _atlasId);
    if (!texture) {
      let picture = image;
      if (resized) picture = await this.drawForBox(image, width, height);
      if (masked || _atlasId) picture = CanvasUtils.extractImage(picture, sourceMask);
      texture = await TextureRegistry.receiveTexture(picture, imageId, _atlasId);
    }
    // A late result was never shown, so it is returned under its own id and `_texture` stays as it
    // is.
    if (request !== this._request || this.destroyed) {
      this.giveBack(texture, imageId);
      return;
    }
    const old = this._texture;
    const oldId = this._imageId;
    this.unlisten();
    this._texture = texture;
    this._imageId = imageId;
    this.listen();
    // Objects that show the picture must switch to the new texture before the old one is given
    // back, since outside an atlas that destroys it. During the first load the event is left out
    // and `validateComplete` reports instead.
    if (this.valid) this.callEvent(SimpleCall.UPDATE);
    this.giveBack(old, oldId);
  }

  /** Draws the image as its box shows it, in the pixels of the screen. */
  private async drawForBox(image: DrawableImage, width: number, height: number): Promise<HTMLCanvasElement> {
    const { scaleType = SkinScaleType.STRETCH, fillType } = this._config;
    const whole = { x: 0, y: 0, width: image.width, height: image.height };
    const stored = { frame: whole, orig: whole, rotated: false };
    const { frame, orig, trim } = fitImage(
      stored,
      this._renderWidth,
      this._renderHeight,
      scaleType,
      fillType,
    );
    const scaleX = width / orig.width;
    const scaleY = height / orig.height;
    const picture = await ImageResizer.resizeToCanvas(
      image,
      Math.round(image.width * scaleX),
      Math.round(image.height * scaleY),
    );
    const canvas = CanvasUtils.createPageCanvas(width, height);
    // The whole image is drawn shifted, so that the corner of `frame` lands on the corner of
    // `trim`, and the edge of the canvas cuts off what sticks out. With a scale of 2, `frame.x` 10
    // and `trim.x` 0 give an `x` of -20.
    const [x, y] = [Math.round((trim.x - frame.x) * scaleX), Math.round((trim.y - frame.y) * scaleY)];
    CanvasUtils.getContext(canvas).drawImage(picture, x, y);
    return canvas;
  }

  private listen(): void {
    // The events come from atlases, and `Texture.EMPTY` is one object shared by everything that
    // uses Pixi, so neither it nor a texture outside an atlas gets listeners.
    if (!this._atlasId || this._texture === Texture.EMPTY) return;
    const texture = this._texture as TextureEvents | undefined;
    texture?.on(SimpleCall.REFRESH, this.eventListenerTextureRefreshed, this);
    texture?.on(SimpleCall.DESTROYED, this.eventListenerTextureDestroyed, this);
  }

  private unlisten(): void {
    // Works on the current `_texture`, so it must run before that field is replaced.
    const texture = this._texture as TextureEvents | undefined;
    texture?.off(SimpleCall.REFRESH, this.eventListenerTextureRefreshed, this);
    texture?.off(SimpleCall.DESTROYED, this.eventListenerTextureDestroyed, this);
  }

  /** Textures outside an atlas belong to this resource. */
  private giveBack(texture: Texture | undefined, imageId: string): void {
    if (!texture || texture === Texture.EMPTY) return;
    if (!this._atlasId) texture.destroy();
    TextureRegistry.unregisterTexture(imageId, this._atlasId);
  }

  private dropVectorFrame(): void {
    const { texture, textures } = this._vectorFrame ?? {};
    // In Pixi, `destroy` without an argument leaves the source alive, which other images of the
    // atlas still use.
    texture?.destroy();
    textures?.flat().forEach(part => part.destroy());
    this._vectorFrame = undefined;
  }

  private eventListenerTextureRefreshed(): void {
    this.callEvent(SimpleCall.UPDATE);
  }

  /** The atlas has cleared all its images. */
  private eventListenerTextureDestroyed(): void {
    this.unlisten();
    this.giveBack(this._texture, this._imageId);
    // Cleared before drawing again, or the next swap would give the same texture back twice.
    this._texture = undefined;
    if (!this._vector) void this.regenerate();
    else if (this._renderWidth) this.render();
    // Objects that draw a vector image at their own scale request it after this event.
    else this.callEvent(SimpleCall.UPDATE);
  }
}

Interfaces.mark(AsyncImageResource, 'ICoreSize');

/** Atlases raise our own events on textures. */
interface TextureEvents {
  on(type: string, listener: () => void, context: unknown): void;
  off(type: string, listener: () => void, context: unknown): void;
}
