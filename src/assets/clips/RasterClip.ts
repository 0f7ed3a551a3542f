/*
 * Waits until its resource is valid, then plays its frames in the loop of the base class. A frame
 * comes either as a ready texture, which is shown directly, or as an image, which first goes into
 * an atlas shared by all clips of this class. Drawing a frame also sets the clip's default size
 * and moves on to the next frame, and the returned frame tells the loop how long to wait.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { AtlasName } from '../../display/skins/AtlasName';
import { DynamicAtlas } from '../atlas/DynamicAtlas';
import type { SkinConfig } from '../atlas/SkinConfig';
import type { AnimatedResource, AnimationFrame } from '../images/AnimatedResource';
import { FrameAtlas } from './FrameAtlas';
import { FrameClip } from './FrameClip';
import { LocalClipResource } from './LocalClipResource';

/** Plays an animated image or pictures of an atlas as soon as they are ready. */
export class RasterClip extends FrameClip {
  /** Created with the first clip that needs it. */
  static frames: FrameAtlas | undefined;

  private _resource: AnimatedResource | undefined;
  /** Data that the resource needs to compose the frames of this clip. */
  private _cache: unknown;
  private _coreSize: Size | undefined;
  /** Id of the last frame, if it is shared with other clips. */
  private _frameId: string | undefined;

  constructor(resource: AnimatedResource, loops = 1, config?: SkinConfig) {
    super(loops, config);
    this._resource = resource;
    if (resource.valid) this.validate();
    else resource.addEvent(SimpleCall.VALID, this.validate, this);
  }

  get valid(): boolean {
    return this._resource?.valid ?? false;
  }

  get totalFrames(): number {
    return this._resource?.totalFrames ?? 0;
  }

  getCoreSize(): Size | undefined {
    return this._coreSize;
  }

  validate(): void {
    const resource = this._resource!;
    // Removed first, so that a later event of the same resource doesn't start the clip again.
    resource.removeEvent(SimpleCall.VALID, this.validate, this);
    if (!resource.valid) return;
    this._cache = resource.createCache();
    const { width, height } = resource.getCoreSize();
    this._coreSize = new Size(Math.min(width, FrameAtlas.MAX_SIZE), Math.min(height, FrameAtlas.MAX_SIZE));
    this.setDefaultSize(this._coreSize.width, this._coreSize.height);
    void this.play();
  }

  async play(loops?: number): Promise<void> {
    if (this._isPlaying) return;
    if (!this.valid) {
      if (AppInfo.debugLaunch) {
        QVLog.error(`[skins] Resource should be valid at this moment ${this._resource?.id}`, this);
      }
      return;
    }
    this._isPlaying = true;
    this.begin(loops);
    // A delay of 0 and a frame that could not be drawn both get the default delay, so the loop
    // can't spin without a pause.
    await this.run(() => (this.renderFrame()?.delay || this.defaultDelay) * this.timeScale);
  }

  protected renderFrame(): AnimationFrame | undefined {
    // The loop waits for a parent itself, but reset can call this method at any time.
    if (!this.valid || !this.parent) return undefined;
    const resource = this._resource!;
    const frame = resource.extractFrame(this._currentFrame, this._cache);
    let texture = frame?.texture;
    if (frame?.image) {
      RasterClip.frames ??= new FrameAtlas(new DynamicAtlas(AtlasName.RASTER_ANIMATION, FrameAtlas.MAX_SIZE));
      const mask = resource.config?.sourceMask?.config ?? '';
      // The mask is part of the id, so that clips with different masks of one resource don't share
      // a frame.
      const id = `${resource.id}|${mask}|${this._currentFrame}`;
      texture = RasterClip.frames.show(id, frame.image, this._frameId);
      this._frameId = id;
    }
    // Returns before moveOn, so the loop tries the same frame again.
    if (!frame || !texture) return undefined;
    this.setDefaultSize(texture.orig.width, texture.orig.height);
    this.showTexture(texture);
    this.moveOn();
    return frame;
  }

  protected override release(): void {
    super.release();
    RasterClip.frames?.release(this._frameId);
    // Kept in a local variable, because the field is cleared before the listener is removed. The
    // listener is still there if the clip ends before its resource is valid.
    const resource = this._resource;
    this._resource = this._coreSize = this._cache = this._frameId = undefined;
    resource?.removeEvent(SimpleCall.VALID, this.validate, this);
    // This resource was created only for this clip.
    if (resource instanceof LocalClipResource) resource.destructor();
  }

  private setDefaultSize(width: number, height: number): void {
    // Runs for each frame, so an unchanged size must not cause another layout.
    if (width === this._defaultWidth && height === this._defaultHeight) return;
    this._defaultWidth = width || 1;
    this._defaultHeight = height || 1;
    this.renderSize(this._width, this._height);
  }
}
