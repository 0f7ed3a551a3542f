const CAPACITY = 102;

/** A release is compared with where the pointer was between these many milliseconds before. */
const YOUNGEST = 55;
const OLDEST = 150;

const MILLISECONDS_A_STEP = 25;
const SLOWEST_STEP = 2;

/** The last positions of a dragging pointer, kept in a ring so that a move allocates nothing. */
export class PointerTrail {
  private readonly _points = { x: new Float64Array(CAPACITY), y: new Float64Array(CAPACITY) };
  private readonly _times = new Float64Array(CAPACITY);
  private _count = 0;

  add(x: number, y: number, time = performance.now()): void {
    const slot = this._count++ % CAPACITY;
    this._points.x[slot] = x;
    this._points.y[slot] = y;
    this._times[slot] = time;
  }

  clear(): void {
    this._count = 0;
  }

  /** How far the content coasts in its first step after a release at the last point; 0 when it is not to coast. */
  increment(coordinate: 'x' | 'y'): number {
    const values = this._points[coordinate];
    const last = (this._count - 1) % CAPACITY;
    for (let i = this._count - 2; i >= 0 && i >= this._count - CAPACITY; i--) {
      const age = this._times[last]! - this._times[i % CAPACITY]!;
      if (age <= YOUNGEST || age >= OLDEST) continue;
      const step = ((values[last]! - values[i % CAPACITY]!) / age) * MILLISECONDS_A_STEP;
      return Math.abs(step) < SLOWEST_STEP ? 0 : step;
    }
    return 0;
  }
}
