/*
 * Shows one picture in two sprites that share a texture: the lower one is darkened, the upper one
 * is cut to the round window. CropFrame holds the geometry. Events from the Zoomer change the
 * frame, and layoutImage then copies its position and scale to both sprites. The export reads the
 * same frame, so it matches what the player sees. While _shown is undefined, layout, gestures and
 * export do nothing.
 */
import { Container, ImageSource, Sprite, Texture } from 'pixi.js';
import { AssetsUtils } from '../../assets/download/AssetsUtils';
import { CanvasUtils } from '../../assets/images/CanvasUtils';
import { ImageResizer } from '../../assets/images/ImageResizer';
import { AppInfo } from '../../core/environment/AppInfo';
import { FigureType } from '../../core/geometry/FigureType';
import { QVLog } from '../../core/log/QVLog';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { Await } from '../../display/stage/Await';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { picture } from '../../lobby/widgetParts';
import { CropFrame } from './CropFrame';
import { type Pinch, Zoomer } from './Zoomer';

/**
 * Zoom factor of one wheel event. Only the sign of the event's delta counts, so a long scroll step
 * zooms no more than a short one.
 */
const WHEEL_STEP = 1.1;

/**
 * Shows a picture under a round window. The player can drag and zoom it. Returns the part inside the window.
 */
export class AvatarCropper extends ComplexQVComponent {
  static readonly AVATAR_SIZE = 208;

  private readonly _content = new Container();
  /**
   * Layers from bottom to top: the picture, a shadow that darkens it, and a copy that is visible only inside
   * the window.
   */
  private readonly _image = new Sprite();
  private readonly _shadow = picture('avatarCropperShadow');
  private readonly _copy = new Sprite();
  private readonly _window = new SimpleShape({ figure: FigureType.ELLIPSE, color: 0, alpha: 1 });
  private readonly _viewMask = new SimpleShape();
  private readonly _zoomer = new Zoomer();
  private _shown: { readonly source: HTMLImageElement; readonly frame: CropFrame } | undefined;
  /** The previous event of the current gesture. */
  private _last: { readonly type: string; readonly x: number; readonly y: number } | undefined;
  /**
   * The zoom that a pinch factor is multiplied with. Down, up and move events refresh it, pinches
   * don't, so the factor counts from the start of the pinch: 1.5 on a start zoom of 2 asks for 3.
   */
  private _zoomAtStart = 1;
  private _mouseDown = false;

  override destructor(): void {
    this.reset();
    this._shadow.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._shadow.theme = this.theme;
    // The window is a child here although it only serves as a mask, because Pixi takes a mask's
    // position from its place in the scene. It thereby shares the sprites' coordinates.
    this._content.addChild(this._window, this._image, this._shadow, this._copy);
    // The content ignores pointers, so that the zoomer, which is added above it, handles the
    // gestures.
    this._content.eventMode = 'none';
    this._copy.mask = this._window;
    this._content.mask = this._viewMask;
    for (const part of [this._content, this._viewMask, this._zoomer]) this.addChild(part);
    for (const type of [MouseCall.PINCH, MouseCall.WHEEL, MouseCall.DOWN, MouseCall.UP, MouseCall.MOVE])
      this._zoomer.addEvent(type, this.eventListenerZoomer, this);
  }

  /** Shows a PNG data address. */
  async cropImageData(data: string): Promise<void> {
    if (!data.startsWith(AssetsUtils.BASE64_PNG_PREFIX)) throw new Error('The picture to crop is no PNG');
    const source = await AssetsUtils.base64ToHtmlImage(data);
    await Await.stop();
    // Runs only after the new picture is decoded, so the old one stays visible until then, and a
    // failed decoding leaves it untouched.
    this.reset();
    this._shown = { source, frame: new CropFrame(source) };
    this._image.texture = this._copy.texture = new Texture({ source: new ImageSource({ resource: source }) });
    QVLog.info(`[settings][avatars] Start avatar crop ${source.width}x${source.height}`, this);
    // Does nothing while the cropper has no size. A later layout then places the picture.
    this.drawLayout();
  }

  /** Returns the square under the window as a PNG data address, or nothing if that fails. */
  async getImageData(): Promise<string | undefined> {
    if (!this._shown) return undefined;
    const { AVATAR_SIZE } = AvatarCropper;
    // The region is in pixels of the source, so the result doesn't depend on the size of the view.
    // A 1000x500 picture at zoom 1 gives a square of 500, which is then reduced to 208.
    const { x, y, size } = this._shown.frame.region;
    QVLog.info(`[settings][avatars] Select new avatar region ${[x, y, size, size].join()}`, this);
    try {
      const square = CanvasUtils.createPageCanvas(size, size);
      CanvasUtils.getContext(square).drawImage(this._shown.source, x, y, size, size, 0, 0, size, size);
      if (size === AVATAR_SIZE) return square.toDataURL('image/png');
      // The await keeps a rejection inside this try. Without it the caller would get the rejection
      // instead of undefined.
      return await ImageResizer.resizeToBase64(square, AVATAR_SIZE, AVATAR_SIZE);
    } catch (error) {
      QVLog.error(String(error), this);
      return undefined;
    }
  }

  reset(): void {
    const { texture } = this._image;
    this._image.texture = this._copy.texture = Texture.EMPTY;
    // Without a shown picture the sprites hold Texture.EMPTY, which Pixi shares everywhere and
    // which must not be destroyed. The sprites let go of the texture first, so they never refer to
    // a destroyed one.
    if (this._shown) texture.destroy(true);
    this._shown = this._last = undefined;
    this._mouseDown = false;
  }

  override drawLayout(): void {
    const frame = this._shown?.frame;
    if (!frame || !this.width || !this.height) return;
    // Centres the picture again, so a new layout keeps the player's zoom but drops the drag.
    frame.setView(this);
    this._window.setPosition(frame.window.x, frame.window.y);
    this._window.setSize(frame.window.size, frame.window.size);
    for (const part of [this._zoomer, this._viewMask, this._shadow]) part.setSize(this.width, this.height);
    this.layoutImage(frame);
  }

  private layoutImage({ left, top, scale }: CropFrame): void {
    for (const sprite of [this._image, this._copy]) {
      sprite.position.set(left, top);
      sprite.scale.set(scale);
    }
  }

  private eventListenerZoomer(
    type: string,
    _zoomer: unknown,
    { windowX, windowY, delta = 0 }: ClickData | Pinch,
  ): void {
    const frame = this._shown?.frame;
    if (!frame) return;
    const { x, y } = this.toLocal({ x: windowX, y: windowY });
    // Only two successive events of the same type give a distance. Otherwise the picture would
    // jump, for example from the centre of a pinch to the finger that moves on alone.
    const last = this._last?.type === type ? this._last : undefined;
    this._last = { type, x, y };
    if (type === MouseCall.DOWN || type === MouseCall.UP) this._mouseDown = type === MouseCall.DOWN;
    else if (last && (this._mouseDown || AppInfo.os(['ios', 'android'])))
      frame.moveBy(x - last.x, y - last.y);
    // The drag above comes first, so the picture has already followed the fingers when it is
    // zoomed around their new centre. A wheel event takes zoom 2 to 2.2 or to about 1.82.
    if (type === MouseCall.PINCH) frame.zoomTo(this._zoomAtStart * delta, x, y);
    else if (type === MouseCall.WHEEL) frame.zoomTo(frame.zoom * WHEEL_STEP ** Math.sign(delta), x, y);
    else this._zoomAtStart = frame.zoom;
    this.layoutImage(frame);
  }
}
