import { Rectangle } from '../../core/geometry/Rectangle';

/** A rectangular hit shape in its object's own coordinates, which can be switched off. */
export class HitArea extends Rectangle {
  interactive = true;

  override contains(x: number, y: number): boolean {
    return this.interactive && super.contains(x, y);
  }
}
