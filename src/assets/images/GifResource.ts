import type { ParsedFrame, ParsedGif } from 'gifuct-js';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { checkPixels } from '../download/checkPixels';
import { AnimatedResource, readBytes, type AnimationBytes, type AnimationFrame } from './AnimatedResource';
import { CanvasUtils, type Canvas, type CanvasContext } from './CanvasUtils';

/** Maximum side of the canvas for composing frames, in pixels. */
const MAX_SIDE = 1024;
const FRAME_DELAY = 1000 / 60;
/** GIF codes have 12 bits at most, and the first codes have one bit more than the colour numbers. */
const LONGEST_COLOR_NUMBER = 11;
/**
 * Ways to treat a frame before the next one: clear its area, or restore the area as it was before the frame.
 */
const CLEAR = 2;
const RESTORE = 3;

type GifFrame = Partial<Pick<ParsedFrame, 'delay' | 'disposalType'>> & {
  dims: ParsedFrame['dims'];
  patch: Uint8ClampedArray<ArrayBuffer>;
};

/** Canvases on which one clip composes its frames. */
export interface GifCache {
  canvas: Canvas;
  context: CanvasContext;
  patchCanvas: Canvas;
  patchContext: CanvasContext;
  /** Scale from the animation's own size to the canvas. */
  scale: number;
}

/** Animated GIF. Each frame is drawn over the one before, so request the frames in order. */
export class GifResource extends AnimatedResource<AnimationBytes, GifCache> {
  private frames: GifFrame[] = [];

  override createCache(): GifCache {
    const { width, height } = this.getCoreSize();
    const scale = Math.min(1, MAX_SIDE / width, MAX_SIDE / height);
    const canvas = CanvasUtils.createCanvas(Math.floor(width * scale), Math.floor(height * scale));
    const patchCanvas = CanvasUtils.createCanvas();
    return {
      canvas,
      context: CanvasUtils.getContext(canvas, true),
      patchCanvas,
      patchContext: CanvasUtils.getContext(patchCanvas),
      scale,
    };
  }

  override extractFrame(frameNumber: number, cache: GifCache): AnimationFrame | undefined {
    const frame = this.frames[frameNumber];
    if (!frame) return undefined;
    const { canvas, context, patchCanvas, patchContext, scale } = cache;
    const { width, height } = canvas;
    const { dims, patch, disposalType: disposal = CLEAR, delay = FRAME_DELAY } = frame;
    // Clear the canvas at the start of a round. Otherwise the last frame would be visible behind the first.
    if (frameNumber === 0) context.clearRect(0, 0, width, height);
    patchCanvas.width = dims.width;
    patchCanvas.height = dims.height;
    patchContext.putImageData(new ImageData(patch, dims.width, dims.height), 0, 0);
    const saved = disposal === RESTORE ? CanvasUtils.extractImage(canvas) : undefined;
    const limit = scale < 1 ? canvas : dims;
    const place = [
      Math.round(dims.left * scale),
      Math.round(dims.top * scale),
      Math.min(limit.width, Math.round(dims.width * scale)),
      Math.min(limit.height, Math.round(dims.height * scale)),
    ] as const;
    context.drawImage(patchCanvas, ...place);
    const image = CanvasUtils.extractImage(canvas, this.config?.sourceMask);
    if (saved) {
      context.clearRect(0, 0, width, height);
      context.drawImage(saved, 0, 0);
    } else if (disposal === CLEAR) context.clearRect(...place);
    return { image, delay, dx: 0, dy: 0 };
  }

  override destructor(): void {
    super.destructor();
    this.frames = [];
  }

  protected override async initFrames(): Promise<void> {
    if (!this._source) return;
    const start = performance.now();
    try {
      const [{ decompressFrame, parseGIF }, bytes] = await Promise.all([
        import('gifuct-js'),
        readBytes(this._source),
      ]);
      if (this.destroyed) return;
      const gif = parseGIF(bytes);
      this._coreSize = new Size(gif.lsd.width || 0, gif.lsd.height || 0);
      const parsed = performance.now();
      repeatControls(gif);
      checkFrames(gif);
      this.frames = gif.frames.flatMap(block => {
        if (!('image' in block)) return [];
        // Don't keep the decoder's list of colour numbers, because it is far larger than the picture.
        const { dims, patch, disposalType } = decompressFrame(block, gif.gct, true);
        // The decoder would change a delay of 0 to a tenth of a second.
        const delay = block.gce && block.gce.delay * 10;
        return { dims, patch: patch as Uint8ClampedArray<ArrayBuffer>, delay, disposalType };
      });
      this._totalFrames = this.frames.length;
      if (!this._totalFrames) throw new Error('No frames');
      QVLog.info(
        `[skins][resource] Gif resource ${this.id} inited: parse=${Math.round(parsed - start)} ms, ` +
          `total=${Math.round(performance.now() - start)} ms`,
        this,
      );
    } catch (error) {
      return this.validateFailed('Something went wrong while GIF parsing', error);
    }
    this.validateComplete();
  }
}

/** Gives frames without their own delay and disposal those of the frame before. */
function repeatControls(gif: ParsedGif): void {
  let last: unknown;
  for (const block of gif.frames as { gce?: unknown; image?: unknown }[]) {
    if (block.gce) last = block.gce;
    else if (block.image && last) block.gce = last;
  }
}

/**
 * Checks the sizes and colours. The decoder doesn't check them, and a bad file would keep it busy forever.
 */
function checkFrames(gif: ParsedGif): void {
  const images = gif.frames.flatMap(block => ('image' in block ? block.image : []));
  checkPixels(images.map(({ descriptor }) => descriptor));
  if (images.some(({ data }) => data.minCodeSize > LONGEST_COLOR_NUMBER)) throw new Error('Broken colours');
}
