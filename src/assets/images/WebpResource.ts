/*
 * Decodes all frames in advance with the browser's ImageDecoder and draws them on request. The
 * decoded frames stay open between the two steps and hold memory until release closes them.
 * Loading therefore releases them when it fails or when the resource is destroyed meanwhile, and
 * the destructor does the same.
 */
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { checkPixels } from '../download/checkPixels';
import { AnimatedResource, readBytes, type AnimationBytes, type AnimationFrame } from './AnimatedResource';
import { CanvasUtils, type Canvas } from './CanvasUtils';

/** Animated WebP, for platforms that can decode it. All frames are drawn on one canvas. */
export class WebpResource extends AnimatedResource<AnimationBytes> {
  private frames: VideoFrame[] = [];
  private canvas: Canvas | undefined = undefined;

  /**
   * The returned image is the shared canvas itself, so the next call overwrites it.
   */
  override extractFrame(frameNumber: number): AnimationFrame | undefined {
    const frame = this.frames[frameNumber];
    if (!frame) {
      QVLog.error('[skins][resource] webp frames number mismatch', this);
      return undefined;
    }
    const { width, height } = this.getCoreSize();
    this.canvas ??= CanvasUtils.createCanvas(width, height);
    const context = CanvasUtils.getContext(this.canvas);
    // Each frame is a whole picture, so the frame before must not be visible.
    context.clearRect(0, 0, width, height);
    context.drawImage(frame, 0, 0);
    // The duration is in microseconds, so 40000 becomes a delay of 40 ms. A frame without a
    // duration gets 0.
    return { image: this.canvas, delay: (frame.duration ?? 0) / 1000, dx: 0, dy: 0 };
  }

  override destructor(): void {
    super.destructor();
    this.release();
    this.canvas = undefined;
  }

  protected override async initFrames(): Promise<void> {
    if (!this._source) return;
    const start = performance.now();
    let decoder: ImageDecoder | undefined;
    try {
      decoder = new ImageDecoder({ data: await readBytes(this._source), type: 'image/webp' });
      // The track can be selected only once the tracks are ready, and its frame count is final
      // only when all data have arrived.
      await Promise.all([decoder.tracks.ready, decoder.completed]);
      const total = decoder.tracks.selectedTrack!.frameCount;
      this.release();
      for (let frameIndex = 0; frameIndex < total; frameIndex++) {
        const { image } = await decoder.decode({ frameIndex });
        this.frames.push(image);
        const { displayWidth: width, displayHeight: height } = image;
        // The size is known only after the first frame is decoded. Counting it for every frame
        // refuses a file that is too large before the other frames take memory.
        if (!frameIndex) checkPixels(Array.from({ length: total }, () => ({ width, height })));
        await Delay.stop(0);
        // The destructor may have run during an await, before the latest frame was added, so that
        // frame must be closed here.
        if (this.destroyed) return this.release();
      }
      // Without any frames this throws, and the file is refused below.
      const { displayWidth, displayHeight } = this.frames[0]!;
      this._coreSize = new Size(displayWidth, displayHeight);
      this._totalFrames = total;
    } catch (error) {
      this.release();
      const reason = StringUtils.extractError(error);
      QVLog.info(`[skins][resource] ImageDecoder is not supported\n${reason}`, this);
      return this.validateFailed(`Webp resource ${this.id} error: ImageDecoder is not supported`);
    } finally {
      // Also runs after the early returns. The decoded frames remain usable without the decoder.
      decoder?.close();
    }
    QVLog.info(
      `[skins][resource] Webp resource ${this.id} inited: total=${Math.round(performance.now() - start)} ms, ` +
        'ImageDecoder:true',
      this,
    );
    this.validateComplete();
  }

  private release(): void {
    // Empties the list while closing, so a second call finds nothing to close.
    for (const frame of this.frames.splice(0)) frame.close();
  }
}
