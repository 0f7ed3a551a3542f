import type { Texture } from 'pixi.js';
import type { DynamicAtlas } from '../atlas/DynamicAtlas';
import { CanvasUtils, type Canvas } from '../images/CanvasUtils';

interface Frame {
  /** A copy, because the original canvas is used for the next frame. */
  readonly canvas: Canvas;
  /** Number of clips that show it. */
  count: number;
}

/** Atlas of the frames that clips currently show. Clips with the same frame share it. */
export class FrameAtlas {
  /** Maximum side of a frame, in pixels. */
  static readonly MAX_SIZE = 1024;

  private readonly _frames = new Map<string, Frame>();

  constructor(private readonly _atlas: DynamicAtlas) {}

  /** Number of different frames in use. */
  get count(): number {
    return this._frames.size;
  }

  /** Returns the texture of a frame for a clip. Releases the clip's last frame. */
  show(id: string, image: Canvas, last?: string): Texture | undefined {
    const known = this._frames.get(id);
    if (known) {
      if (id !== last) {
        known.count++;
        this.release(last);
      }
      return this._atlas.getOrCreateImage(id, known.canvas);
    }
    const { width, height } = image;
    const scale = Math.min(1, FrameAtlas.MAX_SIZE / width, FrameAtlas.MAX_SIZE / height);
    const size = [Math.floor(width * scale), Math.floor(height * scale)] as const;
    const old = last === undefined ? undefined : this._frames.get(last);
    const reused = old?.count === 1 && old.canvas.width === size[0] && old.canvas.height === size[1];
    const frame = reused ? old : { canvas: CanvasUtils.createCanvas(...size), count: 1 };
    const context = CanvasUtils.getContext(frame.canvas);
    context.clearRect(0, 0, ...size);
    context.drawImage(image, 0, 0, ...size);
    if (reused) this._frames.delete(last!);
    else this.release(last);
    this._frames.set(id, frame);
    return (reused && this._atlas.redrawImage(last!, id)) || this._atlas.getOrCreateImage(id, frame.canvas);
  }

  /** Releases a frame that a clip no longer shows. */
  release(id: string | undefined): void {
    const frame = id === undefined ? undefined : this._frames.get(id);
    if (!frame || --frame.count) return;
    this._frames.delete(id!);
    this._atlas.removeImage(id!);
  }
}
