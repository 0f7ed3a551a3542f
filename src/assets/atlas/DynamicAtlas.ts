import type { Texture, TextureSourceOptions } from 'pixi.js';
import { EventCallPriority } from '../../core/events/EventCallPriority';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { TimeTracer } from '../../core/log/TimeTracer';
import { StringUtils } from '../../core/utils/StringUtils';
import { PatchedCanvasSource } from '../../display/renderer/PatchedCanvasSource';
import { Resolution } from '../../display/stage/Resolution';
import { AtlasImage, notifyTexture, type AtlasSource } from './AtlasImage';
import { DynamicAtlasNode } from './DynamicAtlasNode';

interface AtlasCanvas {
  readonly canvas: HTMLCanvasElement;
  readonly context: CanvasRenderingContext2D;
  readonly source: PatchedCanvasSource;
}

/** Part of a canvas side that stays free for images that are needed immediately. */
const RESERVE = 1 / 8;

/**
 * Packs images that are created at run time into a few large canvases. Each canvas is one texture source.
 * When images move, raises "refresh" on their textures. When the atlas had to start again, raises
 * "destroyed". The owners then request their images again.
 */
export class DynamicAtlas {
  static readonly INITIAL_SIZE = 512;
  /** Maximum side of a canvas, in pixels. */
  static readonly MAX_SIZE = 2048;
  /** Free pixels to the right of each image and below it. */
  static readonly DEFAULT_PADDING = 1;

  private readonly _initialSize: number;
  private readonly _padding: number;
  private _size: number;
  private _canvases: AtlasCanvas[] = [];
  private _current: AtlasCanvas | undefined;
  private _tree = new DynamicAtlasNode<AtlasImage>();
  private readonly _images = new Map<string, AtlasImage>();
  /** Images on the current canvas. */
  private _objects: AtlasImage[] = [];
  private _needsRepacking = false;
  /** Empty canvases, ready to be used again. */
  private readonly _pool: AtlasCanvas[] = [];

  constructor(
    readonly id: string,
    initialSize = DynamicAtlas.INITIAL_SIZE,
    padding = DynamicAtlas.DEFAULT_PADDING,
  ) {
    this._initialSize = this._size = Number(initialSize) || DynamicAtlas.INITIAL_SIZE;
    this._padding = Number.isNaN(Number(padding)) ? DynamicAtlas.DEFAULT_PADDING : Number(padding);
  }

  /** Texture options of new canvases. */
  protected get options(): Partial<TextureSourceOptions> {
    return { resolution: 1 };
  }

  /** Creates a canvas to draw on. Its context gets the settings, if given. */
  createCanvas(
    width: number,
    height: number,
    settings?: CanvasRenderingContext2DSettings,
  ): HTMLCanvasElement {
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    if (settings) canvas.getContext('2d', settings);
    return canvas;
  }

  /** True if the atlas can accept images. */
  get started(): boolean {
    return !!this._current;
  }

  hasImage(id: string): boolean {
    return this._images.has(id);
  }

  /**
   * Returns the texture of an image. Packs the image if the id is new. Returns undefined if it can't be
   * packed.
   */
  getOrCreateImage(id: string, source?: AtlasSource | null): Texture | undefined {
    this.tryInit();
    if (!this._current) return undefined;
    const known = this._images.get(id);
    if (known) return known.texture;
    // An empty canvas can't be drawn. It would also make every later redraw of the whole canvas fail.
    if (!source?.width || !source.height) return undefined;

    const { MAX_SIZE } = DynamicAtlas;
    const side = Math.max(source.width, source.height);
    if (side + this._padding > MAX_SIZE) {
      QVLog.error(`[skins][atlas] Source size more than maximum ${MAX_SIZE}, ${id}[${this.id}]`, this);
      return undefined;
    }
    const grown = side > this._size;
    while (side > this._size) this.resizeMainCanvas(this._size * 2, []);

    const image = new AtlasImage(id, source, this._current.source, this.dynamicTextures);
    this._images.set(id, image);
    this.addNewObjects(image, grown);
    return image.texture;
  }

  /**
   * Shows the changed content of an image under a new id. The texture stays, and only its own pixels are
   * uploaded.
   */
  redrawImage(id: string, newId: string): Texture | undefined {
    const image = this._images.get(id);
    const owner = this._canvases.find(({ source }) => source === image?.source);
    if (!image || !owner) return undefined;
    const { cache, x, y } = image;
    this._images.delete(id);
    this._images.set(newId, image);
    image.id = newId;
    owner.context.clearRect(x, y, cache.width, cache.height);
    owner.context.drawImage(cache as HTMLCanvasElement, x, y);
    owner.source.updatePatches([{ image: cache as HTMLCanvasElement, x, y }]);
    return image.texture;
  }

  /** Removes an image and destroys its texture. */
  removeImage(id: string): void {
    const image = this._images.get(id);
    if (!image) return;
    this._images.delete(id);
    this._objects = this._objects.filter(item => item !== image);

    const { source } = image;
    if (source === this._current?.source) {
      this._needsRepacking = true;
    } else if (!Array.from(this._images.values()).some(item => item.source === source)) {
      const index = this._canvases.findIndex(canvas => canvas.source === source);
      if (index >= 0) this._pool.push(...this._canvases.splice(index, 1));
    }
    image.texture.destroy();
  }

  /** Starts the atlas as soon as there is a renderer. Returns true if it started now. */
  tryInit(): boolean {
    const stage = Resolution.stage as typeof Resolution.stage | undefined;
    if (this._current || !stage?.valid) return false;
    stage.context.addEvent(SimpleCall.REFRESH, this.refreshContext, this, this.contextPriority);
    this.addCanvas();
    return true;
  }

  /** Returns to the state before the start. Textures that are still in use keep their pixels. */
  clear(): void {
    if (this._current) Resolution.stage.context.removeEvent(SimpleCall.REFRESH, this.refreshContext, this);
    for (const { canvas } of this._canvases) canvas.remove();
    this._canvases = [];
    this._current = undefined;
    this._images.clear();
    this._objects = [];
    this._needsRepacking = false;
    this._size = this._initialSize;
  }

  /** Starts again and makes the owners request all images again. */
  refreshContext(type?: string): void {
    QVLog.info(type ? `refreshContext by ${type}` : '', this);
    const trace = `Dynamic_atlas_refreshContext-${StringUtils.generateUniqId()}`;
    TimeTracer.start(trace);
    const textures = Array.from(this._images.values(), image => image.texture);
    this.clear();
    this.tryInit();
    for (const texture of textures) notifyTexture(texture, SimpleCall.DESTROYED);
    QVLog.info(`recreated for ${TimeTracer.stop(trace)} ms`, this);
  }

  /** Shows the canvases at the top of the page. */
  debug(): void {
    this._canvases.forEach(({ canvas }, index) => {
      canvas.className = `DEBUG_CANVAS-${this.id}-${index}`;
      document.body.prepend(canvas);
    });
  }

  toString(): string {
    return `[- ${StringUtils.extractClassName(this)}: ${this.id} -]`;
  }

  /** True if sprites automatically follow their images. */
  protected get dynamicTextures(): boolean {
    return true;
  }

  /** Priority of this atlas when the drawing context is restored. */
  protected get contextPriority(): string {
    return EventCallPriority.NONE;
  }

  /** Starts a canvas with the initial size. */
  protected addCanvas(): void {
    const size = (this._size = this._initialSize);
    const pooled = this._pool.pop();
    if (pooled) {
      const resolution = this.options.resolution ?? 1;
      pooled.source.resize(size / resolution, size / resolution, resolution);
      pooled.context.clearRect(0, 0, size, size);
      pooled.source.update();
      this._current = pooled;
    } else {
      const canvas = this.createCanvas(size, size);
      const context = canvas.getContext('2d')!;
      this._current = { canvas, context, source: new PatchedCanvasSource(canvas, this.options) };
    }
    this._canvases.push(this._current);
    this._tree = new DynamicAtlasNode(size, size);
    this._objects = [];
  }

  /**
   * True if the current canvas has much free space. Images that can wait are packed only then, so that they
   * don't make it grow.
   */
  protected get roomy(): boolean {
    const side = this._size * RESERVE;
    return this._tree.hasRoom(side, side);
  }

  /** Draws images at their positions. With `changed`, tells their owners to read the textures again. */
  protected drawObjects(images: readonly AtlasImage[], changed: boolean): void {
    const { context } = this._current!;
    for (const { cache, x, y, texture } of images) {
      if (cache instanceof ImageData) context.putImageData(cache, x, y);
      else context.drawImage(cache, x, y);
      texture.update();
    }
    // Raise the events last, because listeners may request other images.
    if (changed) for (const { texture } of images) notifyTexture(texture, SimpleCall.REFRESH);
  }

  private insert(image: AtlasImage): boolean {
    const { width, height } = image.cache;
    return !!this._tree.insert(width + this._padding, height + this._padding, image);
  }

  /** Places a new image. Places the existing images again if some were removed. */
  private addNewObjects(added: AtlasImage, grown: boolean): void {
    let pending = [added];
    const repacked = this._needsRepacking;
    this._needsRepacking = false;
    if (repacked) {
      this._tree.destructor();
      this._tree = new DynamicAtlasNode(this._size, this._size);
      pending = [added, ...this._objects].toSorted(AtlasImage.compare);
      this._objects = [];
    }

    let started = false;
    let placed: AtlasImage[] = [];
    const finish = () => {
      this._objects.push(...placed);
      this.finishCanvas(placed, grown || started || repacked, grown || repacked);
      placed = [];
    };
    for (const image of pending) {
      while (!this.insert(image)) {
        if (this._size * 2 <= DynamicAtlas.MAX_SIZE) {
          this.resizeMainCanvas(this._size * 2, placed);
          grown = true;
        } else {
          finish();
          this.addCanvas();
          started = true;
          grown = false;
        }
      }
      if (started) image.moveToSource(this._current!.source);
      placed.push(image);
    }
    finish();
  }

  private finishCanvas(placed: readonly AtlasImage[], whole: boolean, changed: boolean): void {
    const { canvas, context, source } = this._current!;
    if (whole) {
      context.clearRect(0, 0, canvas.width, canvas.height);
      this.drawObjects(this._objects, changed);
      source.update();
      return;
    }
    this.drawObjects(placed, false);
    const patches = [];
    for (const { cache, x, y } of placed) {
      if (!(cache instanceof ImageData || 'getContext' in cache)) {
        source.update();
        return;
      }
      patches.push({ image: cache, x, y });
    }
    source.updatePatches(patches);
  }

  /**
   * Changes the size of the current canvas. All its images get new positions, including those just placed.
   */
  private resizeMainCanvas(size: number, placed: readonly AtlasImage[]): void {
    const tag = `[skins][atlas][${this.id}]`;
    QVLog.info(`${tag} Canvas resized from ${this._size} to ${size}`, this);
    const start = Date.now();
    const { source } = this._current!;
    this._size = size;
    source.resize(size / source.resolution, size / source.resolution);
    this._tree = new DynamicAtlasNode(size, size);
    for (const image of [...this._objects, ...placed].toSorted(AtlasImage.compare)) this.insert(image);
    QVLog.info(`${tag} Objects re-arranged for ${Date.now() - start} ms`, this);
  }
}
