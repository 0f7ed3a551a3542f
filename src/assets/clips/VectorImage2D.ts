/*
 * Shows the picture of a resource that renders vector data to a texture at a requested quality
 * scale. `configurate` waits for the resource if needed, then `renderSource` has the texture made
 * and stores the result in `_source`, from which the draw methods size and place the `_parts`. A
 * change of size or quality leads back to `renderSource`, while a refresh of the texture reads the
 * source again. The draw type counts rows before columns, so `3x1` is three slices on top of each
 * other.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { MathQV } from '../../core/utils/MathQV';
import type { AtlasFrame } from '../../display/skins/atlasFrames';
import { BitmapImage2D } from '../../display/skins/BitmapImage2D';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import type { AsyncImageResource } from '../atlas/AsyncImageResource';

/**
 * Side of the square core size used when validation fails. It isn't zero, because
 * `calculateQualityScale` divides by the core size.
 */
const INVALID_SIZE = 10;

/** Vector image of a pack, whole or in slices. Drawn again for each new size. */
export class VectorImage2D extends BitmapImage2D {
  // No initialisers here: the base constructor calls methods that set these fields.
  private _resource: AsyncImageResource | undefined;

  constructor(resource: AsyncImageResource) {
    super(undefined);
    this._resource = resource;
    resource.addEvent(SimpleCall.UPDATE, this.eventListenerTextureRefreshed, this);
    // Positions of the cuts. A resource without slices gets two empty lists and so the type `1x1`.
    const { x = [], y = [] } = resource.svgConfig?.slice ?? {};
    // Each cut adds one piece: two cuts in `y` and none in `x` give `3x1`.
    this._drawType = `${y.length + 1}x${x.length + 1}`;
    // Needs `_resource`, so it can't move above the assignment. If the resource isn't valid yet,
    // `configurate` calculates the size again later.
    this._coreSize = this.calculateCoreSize();
    Resolution.stage.addEvent(ResolutionCall.DPI_CHANGED, this.eventListenerDpiChanged, this);
  }

  override get dpiDependent(): boolean {
    return true;
  }

  /** Returns the size without the margins that are drawn outside the layout size. */
  override calculateCoreSize(): Size {
    const { width, height } = this._resource!.getCoreSize();
    const { l = 0, r = 0, t = 0, b = 0 } = this._resource!.svgConfig?.ob ?? {};
    // A picture of 100 × 50 with `l` 5, `r` 5, `t` 2 and `b` 3 has a core of 90 × 45.
    return new Size(width - l - r, height - t - b);
  }

  /** Finishes immediately if the resource is loaded. */
  override async configurate(): Promise<void> {
    const resource = this._resource;
    if (!resource) return;
    // Remembered before the wait, because `valid` has changed afterwards.
    const late = !resource.valid;
    if (late && !(await resource.validate())) {
      this._coreSize = new Size(INVALID_SIZE, INVALID_SIZE);
      QVLog.warn(`[skins][image] Invalid VectorImage2D source!\n${resource.id}`, this);
      return;
    }
    if (late) {
      // Another call has rendered the picture during the wait.
      if (this._source) return;
      this._coreSize = this.calculateCoreSize();
      // Must follow the new core size, by which it divides.
      this._qualityScale = this.calculateQualityScale();
    }
    this.renderSource(true);
    super.configurate();
    // Without a wait, the caller goes on with `_source` already set. After a wait the caller has
    // long returned, so drawing must start here.
    if (late) this.draw();
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    if (!this.width || !this.height) return;
    // The first picture is needed at any scale.
    if (!this._source) this._qualityScale = 0;
    super.drawSize(horizontal, vertical);
  }

  override changeSourceByQuality(): void {
    if (!this._source) {
      void this.configurate();
      return;
    }
    this.renderSource(true);
    this.drawQuality();
  }

  override calculateQualityScale(): number {
    const { width, height } = this._coreSize;
    // Only directions that don't stretch count. A core of 100 × 50 shown at 200 × 50 gives min(2,
    // 1) = 1 as `1x1`, but 2 as `3x1`. A pixel ratio of 2 then doubles it.
    const scales: Partial<Record<string, number>> = {
      '1x1': Math.min(this.width / width, this.height / height),
      '1x3': this.height / height,
      '3x1': this.width / width,
    };
    const isGrid = ['3x3', '3x5', '5x3'].includes(this._drawType);
    const scale = scales[this._drawType] ?? (isGrid ? Resolution.constrainScale : 1);
    return MathQV.round(scale * Resolution.stage.devicePixelRatio, 2);
  }

  override draw1x1(): void {
    const { width, height } = this._source!.size!;
    const { l = 0, t = 0 } = this._source!.ob ?? {};
    // Moves the picture by its left and top margins, so that the core begins at 0, 0.
    BitmapImage2D.fillImage(this._parts[0]![0]!, width, height, snap(-l), snap(-t));
  }

  override draw3x1(): void {
    const { sizes, ob } = this._source!;
    const { l = 0, t = 0, b = 0 } = ob ?? {};
    // The height of the middle row isn't needed, because that row takes what the others leave.
    const [first, , last] = sizes!.map(row => row[0]!.height);
    const { width } = sizes![0]![0]!;
    // The slices also cover the margins. With height 100, `t` 2, `b` 3 and a last slice of 10,
    // they start at -2, the last one at 93, and end at 103.
    const lengths = stretchMiddle(-t, this.height + t + b, first!, last!);
    lengths.forEach(([y, height], row) =>
      BitmapImage2D.fillImage(this._parts[row]![0]!, width, height, snap(-l), y),
    );
  }

  override draw1x3(): void {
    const { sizes, ob } = this._source!;
    const { l = 0, t = 0, r = 0 } = ob ?? {};
    const [first, , last] = sizes![0]!.map(({ width }) => width);
    const { height } = sizes![0]![0]!;
    const lengths = stretchMiddle(-l, this.width + l + r, first!, last!);
    lengths.forEach(([x, width], column) =>
      BitmapImage2D.fillImage(this._parts[0]![column]!, width, height, x, snap(-t)),
    );
  }

  /** The atlas has moved the picture, or lost it. */
  eventListenerTextureRefreshed(): void {
    // Before the first picture there is nothing to replace, and `configurate` will render it.
    if (!this._source) return;
    // A picture that only moved keeps its texture, and just its place is read again.
    this.renderSource(!this._resource!.texture);
    this.drawQuality();
  }

  private renderSource(anew: boolean): void {
    const resource = this._resource!;
    // Comes first, so that the source read next belongs to the current scale.
    if (anew) resource.generateVectorSourceTexture(this._qualityScale);
    this._source = resource.generateVectorSource(this._qualityScale) as AtlasFrame;
  }
}

/** Rounds to the nearest pixel of the screen. */
function snap(length: number): number {
  const ratio = Resolution.stage.devicePixelRatio;
  // At ratio 2, a length of 3.3 becomes round(6.6) / 2 = 3.5.
  return Math.round(length * ratio) / ratio;
}

/** Returns start and length of three slices if only the middle one stretches. */
function stretchMiddle(offset: number, length: number, first: number, last: number): [number, number][] {
  const start = snap(offset);
  // Start and end are rounded separately, and the middle takes the difference, so no gap appears.
  // For offset 0, length 100, first 10 and last 20 the slices are [0, 10], [10, 70] and [80, 20].
  const end = snap(start + length - last);
  return [
    [start, first],
    [start + first, end - start - first],
    [end, last],
  ];
}
