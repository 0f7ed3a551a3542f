const CAPACITY = 102;

/**
 * The speed at the release is measured from a pointer position that is older than `YOUNGEST` and newer than
 * `OLDEST`. In milliseconds.
 */
const YOUNGEST = 55;
const OLDEST = 150;

const MILLISECONDS_A_STEP = 25;
const SLOWEST_STEP = 2;

/**
 * Last positions of the pointer during a drag. Stored in a ring buffer, so that a move allocates no memory.
 */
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

  /**
   * Returns the distance of the first step after the release. Returns 0 if the pointer was too slow for the
   * content to continue scrolling.
   */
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
