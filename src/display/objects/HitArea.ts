import { Rectangle } from '../../core/geometry/Rectangle';

/** Rectangular hit area in the coordinates of its object. It can be disabled. */
export class HitArea extends Rectangle {
  constructor(
    x = 0,
    y = 0,
    width = 0,
    height = 0,
    public interactive = true,
  ) {
    super(x, y, width, height);
  }

  override contains(x: number, y: number): boolean {
    return this.interactive && super.contains(x, y);
  }
}
