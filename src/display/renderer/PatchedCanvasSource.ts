import {
  CanvasSource,
  ExtensionType,
  extensions,
  glUploadImageResource,
  type GlTexture,
  type ICanvas,
  type TextureSourceOptions,
} from 'pixi.js';

export type CanvasPatch = ImageData | HTMLCanvasElement | OffscreenCanvas;

interface Patch {
  readonly image: CanvasPatch;
  readonly x: number;
  readonly y: number;
}

const UPLOAD_METHOD = 'patchedCanvas';

/**
 * A canvas as a texture that is drawn on piece by piece: a new piece alone is sent to the graphics processor, not the
 * whole canvas.
 */
export class PatchedCanvasSource extends CanvasSource {
  /** What the update under way sends; nothing for the whole canvas. */
  patches: readonly Patch[] | undefined;

  constructor(canvas: ICanvas, options: Partial<TextureSourceOptions>) {
    const { resolution = 1, ...rest } = options;
    super({ ...rest, resource: canvas, resolution: 1, autoGarbageCollect: true });
    // Set afterwards, or fractional ratios would make the number of pixels fractional.
    this.resolution = resolution;
    this.uploadMethodId = UPLOAD_METHOD;
  }

  /** Sends pieces that have just been drawn at these places, in pixels. */
  updatePatches(patches: readonly Patch[]): void {
    this.patches = patches;
    this.emit('update', this);
    this.patches = undefined;
  }
}

extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: UPLOAD_METHOD },
  id: UPLOAD_METHOD,
  upload(source: PatchedCanvasSource, texture: GlTexture, gl: WebGL2RenderingContext, version: number): void {
    const { patches, pixelWidth, pixelHeight } = source;
    // While the canvas is being resized there is nothing on it to send.
    if (source.resourceWidth !== pixelWidth || source.resourceHeight !== pixelHeight) return;
    if (patches && texture.width === pixelWidth && texture.height === pixelHeight) {
      for (const { image, x, y } of patches) {
        gl.texSubImage2D(texture.target, 0, x, y, texture.format, texture.type, image);
      }
    } else {
      glUploadImageResource.upload(source, texture, gl, version);
    }
  },
});
