import { FigureType } from '../../core/geometry/FigureType';
import { ShapeUtils } from '../../core/geometry/ShapeUtils';
import { QVLog } from '../../core/log/QVLog';
import { MathQV } from '../../core/utils/MathQV';
import { drawCorners, type Corners } from '../../display/objects/shapeFigure';
import { AssetsUtils } from '../download/AssetsUtils';
import { BitmapSplitter } from './BitmapSplitter';

export type Canvas = HTMLCanvasElement | OffscreenCanvas;
export type CanvasContext = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;
export type DrawableImage = HTMLImageElement | ImageBitmap | Canvas;

/** Shape that is cut out of an image: a `ShapeStyle`, or a figure with a region. */
export interface CanvasMask {
  /** The whole description. "rect" alone changes nothing. */
  config?: string | undefined;
  /** "ellipse" or "rect", with optional parameters after "|". */
  figure?: string | undefined;
  region?: string | undefined;
}

const READ_TIME_OUT = 500;
let pixelContext: CanvasContext | undefined;
let readable: boolean | undefined;

/** Copies, cuts and encodes images on canvases. */
export class CanvasUtils {
  static createCanvas(width = 1, height = 1): Canvas {
    if (typeof OffscreenCanvas !== 'undefined') return new OffscreenCanvas(width, height);
    return CanvasUtils.createPageCanvas(width, height);
  }

  static createPageCanvas(width = 1, height = 1): HTMLCanvasElement {
    return Object.assign(document.createElement('canvas'), { width, height });
  }

  /** @param willReadFrequently makes reading the pixels fast */
  static getContext(canvas: Canvas, willReadFrequently = false): CanvasContext {
    const context = canvas.getContext('2d', willReadFrequently ? { willReadFrequently } : undefined);
    if (!context) throw new Error('Canvas can not be drawn on');
    return context as CanvasContext;
  }

  /**
   * True if a canvas returns the pixels that were drawn. To prevent tracking, some browsers return random
   * values, or an error.
   */
  static get readable(): boolean {
    if (readable === undefined) {
      const context = CanvasUtils.getContext(CanvasUtils.createPageCanvas(4, 4), true);
      context.fillRect(0, 0, 4, 2);
      try {
        const { data } = context.getImageData(0, 0, 4, 4);
        readable = data.every((byte, at) => at % 4 < 3 || byte === (at < 32 ? 255 : 0));
      } catch {
        readable = false;
      }
      if (!readable) QVLog.info('[skins][canvas] The browser keeps pixels secret', CanvasUtils);
    }
    return readable;
  }

  /** Returns red, green, blue and alpha of one pixel. */
  static readPixel(image: DrawableImage, x: number, y: number): number[] {
    pixelContext ??= CanvasUtils.getContext(CanvasUtils.createCanvas(), true);
    pixelContext.globalCompositeOperation = 'copy';
    pixelContext.drawImage(image, x, y, 1, 1, 0, 0, 1, 1);
    return [...pixelContext.getImageData(0, 0, 1, 1).data];
  }

  /** Returns a new canvas with the image, cut to the region and the figure of a mask. */
  static extractImage(image: DrawableImage, mask?: CanvasMask, smoothing = false): Canvas {
    const canvas = CanvasUtils.createCanvas();
    const used = mask && mask.config !== FigureType.RECTANGLE ? mask : undefined;
    const region = used?.region ? ShapeUtils.extractRegion(image, used.region) : undefined;
    const width = (canvas.width = region?.width || image.width);
    const height = (canvas.height = region?.height || image.height);
    const context = CanvasUtils.getContext(canvas);
    if (used) {
      const [figure = '', ...params] = (used.figure ?? '').split('|');
      context.save();
      context.beginPath();
      if (figure === FigureType.ELLIPSE) CanvasUtils.drawCustomEllipse(context, width, height, params);
      else if (figure === FigureType.RECTANGLE) {
        CanvasUtils.drawCustomRoundedRect(context, width, height, params);
      } else {
        context.rect(0, 0, width, height);
        QVLog.error(`[skins][canvas] Unsupported figure type '${figure}'..`, CanvasUtils);
      }
      context.closePath();
      context.clip();
    }
    smooth(context);
    if (region) context.drawImage(image, region.x, region.y, width, height, 0, 0, width, height);
    else if (smoothing) context.drawImage(CanvasUtils.scaleImage(image, 2), 0, 0, width, height);
    // Set the size, because a vector image may have another one than its own.
    else context.drawImage(image, 0, 0, width, height);
    if (used) context.restore();
    return canvas;
  }

  /** Returns the images of a picture that has one image in several sizes, smallest first. */
  static extractScalableImages(image: DrawableImage): Canvas[] {
    const { width, height } = image;
    const context = CanvasUtils.getContext(CanvasUtils.createCanvas(width, height), true);
    context.drawImage(image, 0, 0);
    return BitmapSplitter.process(context.getImageData(0, 0, width, height))
      .flat()
      .map(({ x, y, width, height }) =>
        CanvasUtils.convertImageDataToCanvas(context.getImageData(x, y, width, height)),
      )
      .toSorted(CanvasUtils.sortScalableImagesData);
  }

  static sortScalableImagesData(this: void, a: Canvas, b: Canvas): number {
    return a.width - b.width || a.height - b.height;
  }

  static convertImageDataToCanvas<T extends Canvas = Canvas>(
    data: ImageData,
    canvas = CanvasUtils.createCanvas() as T,
  ): T {
    canvas.width = data.width;
    canvas.height = data.height;
    CanvasUtils.getContext(canvas).putImageData(data, 0, 0);
    return canvas;
  }

  /** Returns the canvas as a PNG data URL. */
  static async canvasToBase64(canvas: Canvas): Promise<string> {
    if ('toDataURL' in canvas) return canvas.toDataURL('image/png');
    const blob = await canvas.convertToBlob({ type: 'image/png' });
    let timer: ReturnType<typeof setTimeout> | undefined;
    const timeOut = new Promise<never>((_resolve, reject) => {
      timer = setTimeout(() => reject(new Error('Timeout to read canvas')), READ_TIME_OUT);
    });
    try {
      return await Promise.race([AssetsUtils.blobToBase64(blob), timeOut]);
    } finally {
      clearTimeout(timer);
    }
  }

  static scaleImage(image: DrawableImage, factor: number): Canvas {
    const canvas = CanvasUtils.createCanvas(image.width * factor, image.height * factor);
    const context = CanvasUtils.getContext(canvas);
    smooth(context);
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    return canvas;
  }

  /** @param params the inset in pixels */
  static drawCustomEllipse(context: CanvasPath, width: number, height: number, params: string[]): void {
    const inset = Number(params[0]) || 0;
    const x = MathQV.round(width / 2, 2);
    const y = MathQV.round(height / 2, 2);
    context.ellipse(x, y, x - inset, y - inset, 0, 0, 2 * Math.PI);
  }

  /** @param params the corner radii, starting at the top left ("8" or "8,4,8,8"), and the inset in pixels */
  static drawCustomRoundedRect(context: CanvasPath, width: number, height: number, params: string[]): void {
    if (!params[0]) {
      context.rect(0, 0, width, height);
      return;
    }
    const radii = params[0].split(',').map(Number);
    const corners = [0, 1, 2, 3].map(i => radii[i] ?? radii[0]!) as unknown as Corners;
    const inset = Number(params[1]) || 0;
    drawCorners(context, corners, inset, width - inset, height - inset);
  }
}

function smooth(context: CanvasContext): void {
  context.imageSmoothingEnabled = true;
  context.imageSmoothingQuality = 'high';
}
