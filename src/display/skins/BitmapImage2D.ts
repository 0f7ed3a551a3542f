import { Sprite, type Texture } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { Rectangle } from '../../core/geometry/Rectangle';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { MathQV } from '../../core/utils/MathQV';
import { DisplayUtils } from '../objects/DisplayUtils';
import { HitArea } from '../objects/HitArea';
import { RootContainer } from '../objects/RootContainer';
import { Visibility } from '../objects/Visibility';
import { Resolution } from '../stage/Resolution';
import { ResolutionCall } from '../stage/ResolutionCall';
import type { AtlasFrame } from './atlasFrames';
import { SkinFillType } from './SkinFillType';
import { SkinScaleType } from './SkinScaleType';
import { layOutSlices, newSpans, pickQualityScale, skinBounds } from './sliceLayout';
import { SupportedBlendModes } from './SupportedBlendModes';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Skin with a pointer at its edge. */
    IPointerSkin: { pointerPosition: number; getPointerSize(): number };
  }
}

/** Frames of a skin that was drawn at several scales. */
export type QualityFrames = Readonly<Record<string, AtlasFrame>>;

const DEFAULT_TINT = 0xffffff;

// All images share these objects for their layout, so that drawing allocates no memory.
const columns = newSpans();
const rows = newSpans();
const bounds = new Rectangle();
/** For an image without slices, only the number of slices matters. */
const ONE_SLICE = [[Size.ZERO]];

/**
 * Draws a frame of an atlas at any size. The frame is a single image or a grid of slices, whose caps keep
 * their proportions. These objects are never destroyed, because skins return to their pool.
 */
export class BitmapImage2D extends RootContainer {
  static readonly DEFAULT_TINT = DEFAULT_TINT;

  /** Number of rows and columns, such as "3x1". */
  protected _drawType = '';
  protected _parts: (Sprite | undefined)[][] = [];
  protected _coreSize = new Size();
  protected _qualityScale = 1;
  private readonly _qualityScales: readonly number[];
  private _pointerPosition = -1;
  private _blendName = '';
  private _drawSizeWhenAdded = false;

  constructor(
    protected _source: AtlasFrame | undefined,
    private readonly _quality?: QualityFrames | null,
  ) {
    super();
    this.visibility.process(Visibility.LAYOUT, false);
    this._qualityScales = Object.keys(_quality ?? {})
      .map(Number)
      .toSorted((a, b) => a - b);
    if (AppInfo.desktop && _quality) {
      Resolution.stage?.addEvent(ResolutionCall.DPI_CHANGED, this.eventListenerDpiChanged, this);
    }
    this.hitArea = new HitArea();
    this.interactiveChildren = false;
    this.configurate();
  }

  override destructor(): void {
    if (!AppInfo.debugLaunch) return;
    const message = "[skins][image2d] Shouldn't be destroyed. You need to store it! Skin name: ";
    QVLog.error(message + this.name, this);
  }

  /** True if the image depends on the pixel ratio of the device. */
  get dpiDependent(): boolean {
    return Boolean(this._quality);
  }

  get valid(): boolean {
    return true;
  }

  configurate(): void {
    const frame = this._source;
    if (!frame) return;
    const textures = frame.textures ?? [[frame.texture!]];
    this._drawType = `${textures.length}x${textures[0]!.length}`;
    const solid = isSolid(frame);
    this._parts = textures.map((row, i) =>
      row.map((texture, j) =>
        solid && (i !== 1 || j !== 1) ? undefined : this.addChild(new Sprite(texture)),
      ),
    );
    if (frame.fillType === SkinFillType.POINTED && this._drawType !== '3x5' && this._drawType !== '5x3') {
      throw new Error('A skin with a pointer must be cut 3x5 or 5x3');
    }
    this._coreSize = this.calculateCoreSize(frame);
  }

  calculateCoreSize({ size, ob }: AtlasFrame): Size {
    if (!ob) return size!.clone();
    return new Size(Math.round(size!.width - ob.l - ob.r), Math.round(size!.height - ob.t - ob.b));
  }

  /** Returns the natural size. If `scale` is given, returns the size of the frame for that scale. */
  getCoreSize(scale?: number): Size {
    if (!scale || !this._quality) return this._coreSize;
    const ratio = Resolution.stage.devicePixelRatio;
    const frame = this._quality[pickQualityScale(this._qualityScales, scale * ratio)]!;
    const { width, height } = this.calculateCoreSize(frame);
    return new Size(Math.round(width / ratio), Math.round(height / ratio));
  }

  override setSize(width: number, height: number): void {
    if (this._drawSizeWhenAdded) {
      this._drawSizeWhenAdded = false;
      this._width = this._height = this._qualityScale = 0;
    }
    super.setSize(width, height);
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    const scale = this.calculateQualityScale();
    if (scale !== this._qualityScale) {
      this._qualityScale = scale;
      this.changeSourceByQuality();
    }
    this.draw();
    this.visibility.process(Visibility.LAYOUT, this.width > 0 && this.height > 0);
    super.drawSize(horizontal, vertical);
  }

  /** Selects the frame for the current scale. The mobile client always uses the base frame. */
  changeSourceByQuality(): void {
    if (AppInfo.mobile || !this._quality) return;
    const frame = this._quality[pickQualityScale(this._qualityScales, this._qualityScale)];
    if (!frame || frame === this._source) return;
    this._source = frame;
    this.drawQuality();
  }

  /** Shows the slices of another frame in the same grid. */
  drawQuality(): void {
    const { texture, textures } = this._source!;
    this._parts.forEach((row, i) =>
      row.forEach((part, j) => {
        if (part) part.texture = (textures?.[i]?.[j] ?? texture) as Texture;
      }),
    );
  }

  /** The position of the pointer along its edge. If below 0, the pointer is at its original position. */
  get pointerPosition(): number {
    return this._pointerPosition;
  }

  set pointerPosition(value: number) {
    if (value === this._pointerPosition) return;
    this._pointerPosition = value;
    this.draw();
  }

  /** Returns the length of the pointer at the current size. */
  getPointerSize(): number {
    const length = this._source?.ob?.c ?? 0;
    const scale = this.gridScale();
    return length > 0 && scale > 0 ? Math.round(length * scale) : 0;
  }

  eventListenerDpiChanged(): void {
    if (DisplayUtils.isOnStage(this)) this.drawSize(true, true);
    else this._drawSizeWhenAdded = true;
  }

  /** A name of `SupportedBlendModes`. The renderer passes it on to the slices, like the tint. */
  override get blendMode(): any {
    return this._blendName;
  }

  override set blendMode(value: string) {
    if (value === this._blendName) return;
    super.blendMode = SupportedBlendModes.getBlendMode(value);
    this._blendName = value;
  }

  draw(): void {
    const { hitArea, width, height } = this;
    if (hitArea instanceof HitArea) hitArea.setTo(0, 0, width, height);
    if (!this._source) return;
    switch (this._drawType) {
      case '1x1':
        return this.draw1x1();
      case '3x1':
        return this.draw3x1();
      case '1x3':
        return this.draw1x3();
      case '3x3':
      case '3x5':
      case '5x3':
        return this.drawGrid(this.gridScale());
    }
  }

  draw1x1(): void {
    const { ob, size } = this._source!;
    if (!ob) return this.drawGrid(1);
    this.drawGrid(this.width / (size!.width - ob.l - ob.r), this.height / (size!.height - ob.t - ob.b));
  }

  draw3x1(): void {
    this.drawGrid(this.gridScale());
  }

  draw1x3(): void {
    this.drawGrid(this.gridScale());
  }

  /** Places all slices. `scaleX` and `scaleY` are the scale of the caps. */
  protected drawGrid(scaleX: number, scaleY = scaleX): void {
    const frame = this._source!;
    const { width, height, _parts: parts } = this;
    if (!parts[0]![0]) return BitmapImage2D.fillImage(parts[1]![1]!, width, height, 0, 0);
    const sizes = frame.sizes ?? ONE_SLICE;
    const pointer = frame.fillType === SkinFillType.POINTED ? this._pointerPosition : -1;
    skinBounds(bounds, frame, width, height, scaleX, scaleY);
    layOutSlices(columns, sizes, true, bounds.x, bounds.width, scaleX, pointer);
    layOutSlices(rows, sizes, false, bounds.y, bounds.height, scaleY, pointer);
    for (let i = 0; i < parts.length; i++) {
      const row = rows[i]!;
      for (let j = 0; j < parts[i]!.length; j++) {
        const column = columns[j]!;
        BitmapImage2D.fillImage(parts[i]![j]!, column.length, row.length, column.start, row.start);
      }
    }
  }

  calculateQualityScale(): number {
    if (this._qualityScales.length < 2) return 1;
    const { width, height } = this._coreSize;
    let scale: number;
    if (this._drawType === '1x1') scale = Math.min(this.width / width, this.height / height);
    else if (isThreeSlice(this._drawType)) scale = this.threeSliceScale(this._quality![1]!);
    else scale = this.constrain ? Resolution.constrainScale : 1;
    return MathQV.round(scale * Resolution.stage.devicePixelRatio, 2);
  }

  /** Returns the scale of the caps. */
  private gridScale(): number {
    if (!this._source || this._drawType === '1x1') return 0;
    return isThreeSlice(this._drawType) ? this.threeSliceScale(this._source) : this.nineSliceScale();
  }

  /** The caps keep their proportions, so their scale depends on the other side. */
  private threeSliceScale({ sizes, ob }: AtlasFrame): number {
    const cap = sizes![0]![0]!;
    return this._drawType === '3x1'
      ? this.width / (cap.width - (ob ? ob.l + ob.r : 0))
      : this.height / (cap.height - (ob ? ob.t + ob.b : 0));
  }

  private nineSliceScale(): number {
    if (AppInfo.mobile) return 1;
    const ratio = Resolution.stage.devicePixelRatio;
    if (this._quality && ratio !== 1) return MathQV.round(1 / ratio, 2);
    const scales = this._source!.scaleType === SkinScaleType.RESOLUTION && this.constrain;
    return scales ? Resolution.constrainScale : 1;
  }

  /** Stretches an image to an area. Hides it if the area is empty. */
  static fillImage(
    part: Sprite,
    width: number,
    height: number,
    x: number,
    y: number,
    tint = DEFAULT_TINT,
  ): void {
    part.visible = width > 0 && height > 0;
    if (!part.visible) return;
    part.setSize(width, height);
    part.position.set(x, y);
    if (tint !== DEFAULT_TINT) part.tint = tint;
  }
}

Interfaces.mark(BitmapImage2D, 'IPointerSkin', 'ICoreSize', 'ITintable', 'IBlendable');

const isThreeSlice = (drawType: string) => drawType === '3x1' || drawType === '1x3';

/**
 * Returns true if all corners of a 3x3 grid are single pixels. The grid is then a plain fill, and its centre
 * is enough.
 */
function isSolid({ sizes }: AtlasFrame): boolean {
  if (sizes?.length !== 3 || sizes[0]!.length !== 3) return false;
  return [sizes[0]![0]!, sizes[2]![2]!].every(({ width, height }) => width === 1 && height === 1);
}
