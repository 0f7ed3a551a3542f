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
 * Canvas that is used as a texture and drawn part by part. Only the new parts are sent to the GPU, not the
 * whole canvas.
 */
export class PatchedCanvasSource extends CanvasSource {
  /** The parts of the current update. Undefined means the whole canvas. */
  patches: readonly Patch[] | undefined;

  constructor(canvas: ICanvas, options: Partial<TextureSourceOptions>) {
    const { resolution = 1, ...rest } = options;
    super({ ...rest, resource: canvas, resolution: 1, autoGarbageCollect: true });
    // Set the resolution later. In the constructor, a fractional pixel ratio would result in a fractional
    // number of pixels.
    this.resolution = resolution;
    this.uploadMethodId = UPLOAD_METHOD;
  }

  /** Sends new parts to the GPU. The positions are in pixels. */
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
    // There is nothing to send while the canvas is being resized.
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
