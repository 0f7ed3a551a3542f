/*
 * Draws the shape of its base class and then cuts a centred circle out of it, redrawing whenever
 * the radius changes.
 */
import { SimpleShape } from '../../display/objects/SimpleShape';

/** Shape with a round hole in its centre. */
export class HoleShape extends SimpleShape {
  private _holeRadius = 0;

  get holeRadius(): number {
    return this._holeRadius;
  }

  set holeRadius(value: number) {
    if (value === this._holeRadius) return;
    this._holeRadius = value;
    this.drawGraphics();
  }

  override drawGraphics(): void {
    super.drawGraphics();
    const { width, height, _holeRadius: radius } = this;
    // With a radius or size of 0 the shape stays whole.
    if (radius && width && height) this.circle(Math.round(width / 2), Math.round(height / 2), radius).cut();
  }
}
