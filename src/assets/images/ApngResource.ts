/*
 * Decodes an animated PNG into a list of complete pictures, so that `extractFrame` is a plain
 * lookup. Setting the source starts `initFrames`, which draws each frame's patch on one shared
 * canvas, copies the result and then leaves the canvas to the next frame. The frames, core size
 * and frame count are published together at the end, just before the resource is marked complete.
 * Destroying the resource stops the work between frames.
 */
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { AnimatedResource, readBytes, type AnimationBytes, type AnimationFrame } from './AnimatedResource';
import { CanvasUtils } from './CanvasUtils';
import { guardPng } from './guardPng';

/**
 * Ways to treat a frame before the next one: clear its area, or restore the area as it was before the frame.
 */
const CLEAR = 1;
const RESTORE = 2;
/** The frame replaces everything below it, even with transparent pixels. */
const REPLACE = 0;

/** Animated PNG. All frames are composed when it is decoded. */
export class ApngResource extends AnimatedResource<AnimationBytes> {
  private frames: AnimationFrame[] = [];

  override extractFrame(frameNumber: number): AnimationFrame | undefined {
    return this.frames[frameNumber];
  }

  override destructor(): void {
    super.destructor();
    this.frames = [];
  }

  protected override async initFrames(): Promise<void> {
    if (!this._source) return;
    const start = performance.now();
    let decoded = false;
    let animated = false;
    try {
      const [{ default: UPNG }, bytes] = await Promise.all([import('upng-js'), readBytes(this._source)]);
      const png = UPNG.decode(await guardPng(bytes));
      // These flags tell the `catch` block how far decoding came, so that it can name the reason.
      decoded = true;
      animated = !!png.tabs.acTL && png.frames.length > 0;
      if (!animated) throw new Error('No animation in the file');
      const parsed = performance.now();
      // The canvas has the size of the first frame, and later patches are placed on it by their
      // own offsets.
      const { width, height } = png.frames[0]!.rect;
      const canvas = CanvasUtils.createCanvas(width || 1, height || 1);
      const context = CanvasUtils.getContext(canvas, true);
      const frames: AnimationFrame[] = [];
      let dispose = () => {};
      // A frame without data of its own uses the data of the main image.
      for (const { rect, delay, dispose: disposal, blend, data = png.data } of png.frames) {
        if (this.destroyed) return;
        const place = [rect.x, rect.y, rect.width, rect.height] as const;
        // The previous frame is removed only now, after its picture was copied, and before this
        // frame saves or draws anything.
        dispose();
        dispose = () => {};
        if (disposal === CLEAR) dispose = () => context.clearRect(...place);
        else if (disposal === RESTORE) {
          const saved = CanvasUtils.extractImage(canvas);
          dispose = () => {
            // Transparent pixels of the saved picture would not erase anything, so the canvas is
            // cleared first.
            context.clearRect(0, 0, canvas.width, canvas.height);
            context.drawImage(saved, 0, 0);
          };
        }
        const pixels = UPNG.toRGBA8.decodeImage(data, rect.width, rect.height, png);
        const patch = CanvasUtils.convertImageDataToCanvas(
          new ImageData(new Uint8ClampedArray(pixels.buffer), rect.width, rect.height),
        );
        // `drawImage` blends with what is below, so the area must be empty for transparent pixels
        // to replace it.
        if (blend === REPLACE) context.clearRect(...place);
        context.drawImage(patch, rect.x, rect.y);
        const image = CanvasUtils.extractImage(canvas, this.config?.sourceMask);
        frames.push({ image, delay, dx: 0, dy: 0 });
        // Let the screen update between the frames of a long animation.
        await Delay.stop(0);
      }
      // The resource may have been destroyed during the wait after the last frame.
      if (this.destroyed) return;
      this.frames = frames;
      this._coreSize = new Size(canvas.width, canvas.height);
      this._totalFrames = frames.length;
      QVLog.info(
        `[skins][resource] Apng resource ${this.id} inited: parse=${Math.round(parsed - start)} ms, ` +
          `total=${Math.round(performance.now() - start)} ms`,
        this,
      );
    } catch (error) {
      const reasons = `${decoded && !animated ? ' isNotAPNG' : ''} ${decoded ? '' : ' isNotPNG'}`;
      return this.validateFailed(`APNG error: ${this.id}:${reasons}`, error);
    }
    this.validateComplete();
  }
}
