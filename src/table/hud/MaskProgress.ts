import { Direction } from '../../core/geometry/Direction';
import { MathQV } from '../../core/utils/MathQV';
import { RootGraphics } from '../../display/objects/RootGraphics';

export interface Coverage {
  /** "square" starts at an edge, "round" rotates around the centre. */
  type: string;
  /**
   * "horizontal" or "vertical". For "round", the start angle in degrees. The default is 90, which is the top.
   */
  direction: string;
  side: string;
  progress: number;
}

const STEPS = 8;
/** Radius of the octagon that covers the whole circle. */
const REACH = 1.1;

const box = (x: number, y: number, w: number, h: number) => [x, y, x + w, y, x + w, y + h, x, y + h];

/** Returns the corners of the covered area as a list of x and y values. */
export function coveredPolygon({ type, direction, side, progress }: Coverage, width: number, height: number) {
  if (!width || !height || !progress) return [];
  if (progress === 1) return box(0, 0, width, height);
  const backwards = side === Direction.LEFT;
  if (type !== MaskProgress.DRAW_TYPE_ROUND) {
    if (side && side !== Direction.RIGHT && !backwards) return [];
    const w = !direction || direction === Direction.HORIZONTAL ? MathQV.round(width * progress, 2) : width;
    const h = direction === Direction.VERTICAL ? MathQV.round(height * progress, 2) : height;
    return backwards ? box(width - w, height - h, w, h) : box(0, 0, w, h);
  }
  const shift = ((direction ? Number(direction) % 360 : 90) * Math.PI) / 180;
  const [x, y] = [width / 2, height / 2];
  const corners = [x, y];
  for (let step = 0; step <= STEPS; step++) {
    const share = Math.min(step / STEPS, progress);
    const angle = (backwards ? 1 - share : share) * 2 * Math.PI - shift;
    corners.push(x + x * REACH * Math.cos(angle), y + y * REACH * Math.sin(angle));
    if (share === progress) break;
  }
  return corners;
}

/** Mask that covers a part of its area. */
export class MaskProgress extends RootGraphics {
  static readonly DRAW_TYPE_SQUARE = 'square';
  static readonly DRAW_TYPE_ROUND = 'round';

  private readonly _coverage: Coverage = { type: 'square', direction: '', side: '', progress: 1 };

  get type(): string {
    return this._coverage.type;
  }

  set type(value: string) {
    this.change('type', value);
  }

  get direction(): string {
    return this._coverage.direction;
  }

  set direction(value: string) {
    this.change('direction', value);
  }

  get side(): string {
    return this._coverage.side;
  }

  set side(value: string) {
    this.change('side', value);
  }

  get progress(): number {
    return this._coverage.progress;
  }

  set progress(value: number) {
    this.change('progress', MathQV.round(value, 5));
  }

  override drawSize(): void {
    this.redraw();
  }

  redraw(): void {
    const corners = coveredPolygon(this._coverage, this.width, this.height);
    this.clear();
    if (corners.length) this.poly(corners).fill(0xff0000);
  }

  private change<K extends keyof Coverage>(key: K, value: Coverage[K]): void {
    if (value === this._coverage[key]) return;
    this._coverage[key] = value;
    this.redraw();
  }
}
