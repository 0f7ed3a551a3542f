/*
 * Shows the time left in a turn as two stacked ring pictures, the upper one masked to a sector,
 * with a light at the moving edge of that sector. The field left is read when drawLayout runs, so
 * a new value appears at the next layout or configurate call.
 */
import { Graphics } from 'pixi.js';
import { ComplexQVComponent } from '../src/framework/components/ComplexQVComponent';
import { StatePicture } from './StatePicture';

const LIGHT = 28;
/** From the outline to the middle of the ring. */
const EDGE = 3;

/** The ring around the player whose turn it is; what is left of the time shines. */
export class TurnRing extends ComplexQVComponent {
  /** From 1 down to 0. */
  left = 1;
  private readonly parts = ['Used', 'Active'].map(name => {
    const part = new StatePicture();
    part.skin = `skinSeatTimer${name}`;
    part.state = '0';
    return part;
  });
  private readonly light = new StatePicture();
  private readonly sector = new Graphics();

  constructor() {
    super();
    this.light.skin = 'skinSeatTimerLight';
    this.addChild(...this.parts, this.sector, this.light);
    this.parts[1]!.mask = this.sector;
  }

  override drawLayout(): void {
    const { width, height } = this;
    for (const part of this.parts) part.setSize(width, height);
    const top = -Math.PI / 2;
    // The sector shrinks clockwise from the top as left falls: at 0.25 this angle is -π, so the
    // quarter from the left side up to the top still shines.
    const end = top - this.left * 2 * Math.PI;
    this.sector
      .clear()
      .moveTo(width / 2, height / 2)
      .arc(width / 2, height / 2, width, end, top)
      .closePath()
      .fill(0xffffff);
    const radius = width / 2 - EDGE;
    this.light.setSize(LIGHT, LIGHT);
    this.light.setPosition(
      (width - LIGHT) / 2 + radius * Math.cos(end),
      (height - LIGHT) / 2 + radius * Math.sin(end),
    );
  }

  override configurate(): void {
    super.configurate();
    this.drawLayout();
  }
}
